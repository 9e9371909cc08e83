// What there is where somebody digs for treasure. Holes and what stands round them have the scale of soldiers.

import { board, brass, dim, fade, ink, lit, mix, owner, paper } from './palette.js';
import { box, edge, plainFace, stand } from './solids.js';
import { foot, hand, head, torso } from './soldiers/body.js';
import { area, band, circle, ellipse, line, place, rectangle, transformed } from './svg.js';

const earth = '#A9764C';

export const spade = [
  line('M0 0V-34', dim(board.wood, 0.2), 3.8),
  line('M-0.6 0V-34', lit(board.wood, 0.2), 1.8),
  line('M-5 -35H5', board.darkWood, 3.8),
  area('M-7 -2H7V8Q6 15 0 18Q-6 15 -7 8Z', dim(board.iron, 0.1)),
  area('M-7 -2H-1V17Q-6 14 -7 8Z', lit(board.iron, 0.45)),
];

/** A peg at work, in a straw hat, with his spade at a place beside him. */
export function digger(coat, [x, y], lean = 0) {
  const looks = { tier: 1, team: coat, helmet: 'cap', metal: board.straw, trim: dim(board.straw, 0.3) };
  return [
    foot(coat),
    place(x, y, transformed(`rotate(${lean})`, spade)),
    torso(looks),
    head(looks),
    hand(11, -15),
  ];
}

/** A chest whose lid is as round as a barrel. It stands on its far corner. */
function chest([x, y, z], [length, depth, height]) {
  const right = x + length;
  const front = y + depth;
  const brim = z + height;
  const arc = Array.from({ length: 9 }, (_, step) => {
    const angle = (step / 8) * Math.PI;
    return [y + (depth / 2) * (1 + Math.cos(angle)), brim + Math.sin(angle) * depth * 0.42];
  });
  const lid = (from, to, colour) => arc.slice(1, 8).map((high, step) => {
    const low = arc[step];
    return plainFace([[from, ...low], [to, ...low], [to, ...high], [from, ...high]], lit(colour, 0.06 + step * 0.08));
  });
  const strap = (from) => [
    plainFace([[from, front, z], [from + 4, front, z], [from + 4, front, brim], [from, front, brim]], brass[300]),
    lid(from, from + 4, brass[500]),
  ];
  const lock = [
    rectangle(-4, -3, 8, 9, brass[700], 1.8),
    rectangle(-4, -3.6, 7.4, 8.4, brass[200], 1.6),
    circle(0, 0.4, 1.5, board.darkWood),
  ];
  return [
    box([x, y, z], [length, depth, height], board.wood),
    lid(x, right, board.wood),
    plainFace(arc.map((point) => [right, ...point]), dim(board.wood, 0.26)),
    [x + 4, right - 8].map(strap),
    edge([[x, front, brim], [right, front, brim], [right, y, brim]], brass[500], 2.2),
    stand([x + length / 2, front, brim], lock),
  ];
}

// Clods round a hole that reaches 34 to each side.
const clods = [
  [-96, 12], [-84, 24], [56, 38], [74, 28], [-30, 48], [98, -8], [-64, -32], [10, 52], [40, -42],
].map(([x, y], index) => ellipse(x, y, 3 + (index % 3), 1.8 + (index % 3) / 2, dim(earth, 0.08)));

/** A square hole in trodden earth, and what lies in it. */
function hole(reach, deep, ...inside) {
  const across = 2 * reach;
  const corners = (z) => [[-reach, reach, z], [-reach, -reach, z], [reach, -reach, z]]; // the far ones
  const [left, back, right] = corners(0);
  const [lowLeft, lowBack, lowRight] = corners(-deep);
  // The opening runs against the outline of the ground, and so stays open.
  const ground = (wide, high) =>
    `M${-wide} 1A${wide} ${high} 0 1 1 ${wide} 1A${wide} ${high} 0 1 1 ${-wide} 1Z` +
    `M0 ${-reach}L${-across} 0L0 ${reach}L${across} 0Z`;
  return [
    plainFace([back, left, lowLeft, lowBack], dim(earth, 0.46)),
    plainFace([back, right, lowRight, lowBack], dim(earth, 0.2)),
    [0.3, 0.64].map((share) => edge(corners(-deep * share), fade(lit(earth, 0.4), 0.3), 1.6)),
    plainFace([lowLeft, lowBack, lowRight, [reach, reach, -deep]], dim(earth, 0.36)),
    inside,
    area(ground(reach * 3.5, reach * 1.84), mix(board.sand, board.grass, 0.36)),
    area(ground(reach * 3.2, reach * 1.66), mix(board.sand, earth, 0.3)),
    line(`M${-across} 0L0 ${reach}L${across} 0`, lit(earth, 0.5), 2.6),
    line(`M${-across} 0L0 ${-reach}L${across} 0`, dim(earth, 0.1), 2.2),
    place(0, 0, clods, reach / 34),
  ];
}

export const emptyHole = hole(17, 12);

export const treasureFound = hole(
  36, 20,
  stand([-22, 4, -20], place(0, 0, digger(owner.lord, [-14, -10], -16), 0.8)),
  stand([8, 2, -20], ellipse(0, 4, 44, 13, dim(earth, 0.5))),
  chest([-12, -18, -19], [36, 24, 12]),
);

/** What came out of a hole. */
export const heap = [
  ellipse(5, 2, 42, 8, fade(ink[900], 0.16)),
  area('M-36 0Q-25 -14 -11 -24Q0 -31 11 -22Q27 -13 36 0Q0 10 -36 0Z', earth),
  area('M2 -27Q9 -25 11 -22Q27 -13 36 0Q22 4 7 4.5Q14 -14 2 -27Z', dim(earth, 0.24)),
  area('M-29 -6Q-22 -14 -11 -24Q-4 -29 -1 -25Q-11 -14 -29 -6Z', lit(earth, 0.3)),
];

export const pot = [
  ellipse(3, 0, 10, 3.4, fade(ink[900], 0.16)),
  area('M-4 -21H4V-17Q10 -13 9 -7Q8 0 0 1Q-8 0 -9 -7Q-10 -13 -4 -17Z', '#B9694A'),
  area('M1 -21H4V-17Q10 -13 9 -7Q8 0 0 1Q5 -8 1 -17Z', dim('#B9694A', 0.26)),
  band('M-8.6 -10Q0 -7 8.6 -10', paper[200], 2),
];

export const horseshoe = [
  line('M-6 5V0A6 6 0 0 1 6 0V5', dim(board.iron, 0.4), 4.6),
  line('M-6 5V0A6 6 0 0 1 6 0V5', lit(board.iron, 0.2), 2.4),
];
