// The machine of Three Lucky Days: a painted cabinet under a canopy, with three reels. The game lays the digits over
// it, and its crank.

import { emoji } from './icons.js';
import { board, brass, dim, fade, ink, lit, paper, roof, rose } from './palette.js';
import { bulge } from './solids.js';
import {
  area, border, circle, ellipse, horizontalGradient, line, place, rectangle, verticalGradient,
} from './svg.js';

const paint = '#B5483C';
const shade = dim(board.darkWood, 0.25);

const [left, right, foot] = [50, 470, 640];
const width = right - left;
const middle = left + width / 2 + 6;

const fromAbove = (colour) => verticalGradient(lit(colour, 0.35), [0.4, colour], dim(colour, 0.3));
const fromTheLeft = (colour) => horizontalGradient(lit(colour, 0.35), [0.4, colour], dim(colour, 0.3));

/** A brass moulding across the whole cabinet, so far beyond its edges. */
const moulding = (y, height, beyond) =>
  rectangle(left - beyond, y, width + 18 + 2 * beyond, height, fromAbove(brass[500]), height / 3);

/** A board to write on, so far from the edges of the cabinet. */
const sign = (inside, y, height) => [
  rectangle(left + inside, y, width - 2 * inside, height, fromAbove(brass[500]), 14),
  rectangle(left + inside + 5, y + 5, width - 2 * inside - 10, height - 11, verticalGradient(paper[50], paper[200]), 10),
];

/** Its cloth hangs from a pole, in stripes that meet at the top. */
function canopy() {
  const [top, hem, count] = [-214, -46, 10];
  const edges = Array.from({ length: count + 1 }, (_, index) => left - 40 + (index * (width + 92)) / count);
  const fold = (x) => `${middle + (x - middle) * 0.3} -96`;
  const cloth = (from, to) =>
    `M${middle} ${top}Q${fold(from)} ${from} ${hem}H${to}Q${fold(to)} ${middle} ${top}Z`;
  const strip = edges.slice(1).map((to, index) => [edges[index], to, index % 2 ? paper[100] : paint]);
  return [
    line(`M${middle} ${top + 8}V${top - 54}`, board.darkWood, 6),
    area(`M${middle + 3} ${top - 52}q18 -9 34 0t32 0l-12 14 12 14q-16 9 -32 0t-34 0Z`, roof.gold),
    area(`M${middle + 3} ${top - 52}q18 -9 34 0v28q-16 -9 -34 0Z`, lit(roof.gold, 0.3)),
    circle(middle, top - 56, 6, brass[500]),
    strip.map(([from, to, colour]) => area(cloth(from, to), colour)),
    area(cloth(edges[0], edges[count]), bulge),
    strip.map(([from, to, colour]) =>
      area(`M${from} ${hem}H${to}v20A${(to - from) / 2} 16 0 0 1 ${from} ${hem + 20}Z`, dim(colour, 0.1))),
    rectangle(edges[0] - 4, hem - 5, edges[count] - edges[0] + 8, 10, fromAbove(brass[500]), 5),
  ];
}

const reel = [120, 206];

const reels = [
  rectangle(left + 12, 74, width - 24, 262, dim(board.darkWood, 0.2), 16),
  [70, 200, 330].map((x) => place(x, 122, [
    rectangle(-5, -5, reel[0] + 10, reel[1] + 10, brass[700], 12),
    rectangle(-5, -5, reel[0] + 10, reel[1] + 7, verticalGradient(brass[200], brass[500]), 12),
    rectangle(0, 0, ...reel, verticalGradient(paper[200], paper[50], paper[200]), 8),
  ])),
];

/** Over the digits: a reel is round, so its upper and lower end turn away from the light. */
export const reelShade = () => [
  rectangle(0, 0, ...reel, verticalGradient(
    [0, fade(shade, 0.6)], [0.13, fade(shade, 0.28)], [0.32, fade(shade, 0)],
    [0.72, fade(shade, 0)], [0.89, fade(shade, 0.2)], [1, fade(shade, 0.46)],
  ), 8),
  border(1, 1, reel[0] - 2, reel[1] - 2, fade(shade, 0.4), 2, 7),
];

const icon = (name, x, y, size) => place(x - 16 * size, y - 16 * size, emoji(name)(), size);

const gems = [
  [110, 466, 1.5], [150, 458, 1.7], [196, 454, 1.9], [246, 450, 2], [296, 454, 1.8], [342, 460, 1.6],
  [384, 468, 1.5], [128, 484, 1.7], [174, 480, 1.9], [222, 476, 2.1], [272, 478, 2], [322, 480, 1.8],
  [364, 486, 1.6],
];

const tray = [
  rectangle(left + 30, 414, width - 60, 98, brass[700], 22),
  rectangle(left + 34, 417, width - 68, 94, verticalGradient(dim(rose[700], 0.6), dim(rose[700], 0.2)), 19),
  gems.map((spot) => icon('gem-stone', ...spot)),
  rectangle(left + 18, 492, width - 36, 22, fromAbove(brass[500]), 8),
];

const doors = [left + 26, right - 202].map((x) => [
  rectangle(x, 532, 176, 76, dim(paint, 0.3), 8),
  rectangle(x + 4, 536, 168, 68, verticalGradient(lit(paint, 0.12), paint), 6),
  border(x + 10, 542, 156, 56, fade(brass[300], 0.75), 2, 4),
  icon('four-leaf-clover', x + 88, 570, 1.3),
]);

const body = [
  area(`M${right} -20h24V${foot - 14}L${right} ${foot}Z`, verticalGradient(dim(paint, 0.34), dim(paint, 0.5))),
  rectangle(left, -20, width, foot + 20, horizontalGradient(lit(paint, 0.18), [0.4, paint], dim(paint, 0.14))),
  [left, right - 16].map((x) => rectangle(x, -20, 16, foot + 20, fromTheLeft('#C9604C'))),
];

/** It stands on the ground in front of its middle. */
export const luckyCabinet = () => place(-middle, -foot, [
  ellipse(middle + 14, foot - 2, 262, 26, fade(ink[900], 0.24)),
  body,
  canopy(),
  sign(22, 2, 62),
  reels,
  sign(22, 342, 49),
  moulding(397, 11, 4),
  tray,
  doors,
  moulding(616, 26, 12),
]);
