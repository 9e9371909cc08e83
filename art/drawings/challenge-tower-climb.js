// The tower of challenges from close by, as an army climbs it: two floors a picture, which stand one above the other.
//
// The places of the floors are those of the layout "pata_ta": each is 137.5 higher than the last, 310 to the other side.

import { arch, banner, litWindow } from './fittings.js';
import { bush, tuft } from './land.js';
import { clouds, randomNumbers, skyline } from './backgrounds/scenery.js';
import { board, dim, fade, ink, lit, mix, owner, plum } from './palette.js';
import { area, band, horizontalGradient, line, place, rectangle, through, verticalGradient } from './svg.js';

const [width, height] = [600, 275];
const rise = height / 2;
const [left, right] = [145, 455];
const lowest = 215; // where the lower floor lies
const wall = [40, 520]; // its left edge and its width

const stone = mix(board.masonry, plum[300], 0.14);

const masonry = [
  rectangle(wall[0], 0, wall[1], height, horizontalGradient(
    [0, dim(stone, 0.1)], [0.12, lit(stone, 0.3)], [0.42, stone], [1, dim(stone, 0.34)],
  )),
  Array.from({ length: 10 }, (_, row) => {
    const random = randomNumbers(row + 3);
    const y = row * 27.5 + 14;
    return Array.from({ length: 5 }, () => {
      const x = wall[0] + 16 + random() * (wall[1] - 70);
      return line(`M${x} ${y}h${18 + random() * 16}`, fade(dim(stone, 0.3), 0.28), 5);
    });
  }),
];

/** What lies on the wall above a floor. */
const above = (x, y, side) => [
  place(x, y - 132, [area(arch(46, 62, 4), dim(stone, 0.28)), litWindow(34, 52)]),
  place(x + side * 62, y - 186, banner(side < 0 ? owner.lord : plum[500]), 1.7),
];

/** A balcony, which reaches further to the outer side. */
function ledge(x, y, side) {
  const [inner, outer] = [84, 122];
  const [from, wide] = [side < 0 ? x - outer : x - inner, inner + outer];
  return [
    rectangle(from + 10, y + 40, wide - 20, 34, verticalGradient(fade(ink[900], 0.26), fade(ink[900], 0))),
    [0.2, 0.8].map((share) => from + wide * share).map((middle) =>
      area(`M${middle - 13} ${y + 44}H${middle + 13}L${middle + 8} ${y + 72}H${middle - 8}Z`, dim(stone, 0.3))),
    rectangle(from, y - 8, wide, 56, dim(board.wall, 0.34), 12),
    rectangle(from, y - 24, wide, 56, lit(board.wall, 0.12), 12),
    rectangle(from + 10, y - 18, wide - 20, 40, lit(board.wall, 0.42), 9),
    band(`M${x - 40} ${y - 18}v40M${x + 34} ${y - 18}v40`, fade(dim(board.wall, 0.3), 0.3), 2),
  ];
}

/** The way up from one floor to the next: planks with a rope on their far side. */
function flight(from, to, y) {
  const side = Math.sign(to - from);
  const [start, end] = [from + side * 72, to - side * 72];
  const [foot, top] = [y + 4, y - 92];
  const at = (share, up = 0) => [start + (end - start) * share, foot + (top - foot) * share - up];
  const shape = (low, high) => `${through([at(0, low), at(1, low), at(1, high), at(0, high)])}Z`;
  const posts = [0.08, 0.36, 0.64, 0.92].map((share) => at(share, 14));
  return [
    area(shape(-54, -18), fade(ink[900], 0.14)),
    line(posts.map(([x, base]) => `M${x} ${base}v-30`).join(''), board.darkWood, 6),
    line(through(posts.map(([x, base]) => [x, base - 26])), lit(board.straw, 0.1), 4),
    area(shape(-32, -14), dim(board.wood, 0.42)),
    area(shape(-18, 18), board.wood),
    area(shape(8, 18), lit(board.wood, 0.22)),
    Array.from({ length: 8 }, (_, plank) => {
      const share = (plank + 1) / 9;
      return band(through([at(share, -18), at(share, 18)]), fade(board.darkWood, 0.75), 2.4);
    }),
  ];
}

// Flights and ledges reach into the next picture, so the next picture draws that part of them too.
const storeys = [lowest + height, lowest, lowest - height];

export const towerStorey = () => [
  masonry,
  storeys.map((y) => [above(left, y, -1), above(right, y - rise, 1)]),
  storeys.map((y) => [flight(left, right, y), flight(right, left, y - rise)]),
  storeys.map((y) => [ledge(left, y, -1), ledge(right, y - rise, 1)]),
];

/** What the lowest floor stands on. */
export const towerGround = () => [
  area('M0 26Q150 2 300 12T600 24V90H0Z', verticalGradient(board.grassLight, board.grass, board.grassShade)),
  [[40, 40], [214, 30], [330, 44], [420, 28], [560, 46]].map(([x, y]) => place(x, y, tuft, 1.3)),
  place(18, 44, bush(), 1.2),
  place(584, 40, bush(), 1.1),
];

/** The higher one climbs, the more sky there is. */
export const towerSky = () => [
  rectangle(0, 0, width, 1100, verticalGradient([0, '#5E9CC6'], [0.6, '#A9D3DF'], [1, '#F6E7C0'])),
  clouds([[24, 120, 0.9, 0.7], [580, 260, 1, 0.6], [10, 420, 1.1, 0.6], [592, 560, 0.8, 0.7], [20, 700, 0.8, 0.6],
    [585, 840, 1, 0.6]]),
  area(skyline([[0, 960], [40, 900], [90, 970], [520, 980], [570, 890], [600, 940]], 1100), '#A9C3DA'),
  area('M0 1020Q60 980 140 1010T460 1010Q540 980 600 1016V1100H0Z', '#9FC79A'),
];
