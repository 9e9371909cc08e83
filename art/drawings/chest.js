// The treasure chest, seen from the front, in the pieces that move. It stands on its origin.

import { board, brass, dim, fade, ink, leaf, lit, paper, rose, sky } from './palette.js';
import { area, circle, ellipse, line, place, rectangle, verticalGradient } from './svg.js';

/** Where the lid hangs, and where the opening begins. */
export const hinge = -126;
export const brim = -104;

const wood = verticalGradient(lit(board.wood, 0.12), dim(board.wood, 0.18));
const metal = verticalGradient(brass[200], brass[500]);

const straps = (top, height) => [-84, 84].map((x) => [
  rectangle(x - 14, top, 28, height, brass[700]),
  rectangle(x - 11, top, 22, height, metal),
  [0.25, 0.75].map((share) => circle(x, top + height * share, 3.4, brass[700])),
]);

const front = [
  rectangle(-124, brim - 4, 248, 108, ink[900], 12),
  rectangle(-119, brim, 238, 99, wood, 8),
  line('M-114 -71H114M-114 -38H114', fade(dim(board.wood, 0.5), 0.55), 3),
  straps(brim, 99),
  rectangle(-119, brim, 238, 9, lit(board.wood, 0.35), 4),
  rectangle(-119, -14, 238, 9, dim(board.wood, 0.4), 4),
];

export const lock = [
  area('M-26 -30H26V8Q26 26 0 34Q-26 26 -26 8Z', ink[900], ink[900], 6),
  area('M-24 -28H24V8Q24 24 0 31Q-24 24 -24 8Z', metal),
  circle(0, -4, 6.5, ink[800]),
  area('M-3 -3H3L5.4 14H-5.4Z', ink[800]),
];

/** Shut, from the front; its lower edge is the origin. */
export const lid = [
  area('M-124 4V-26Q-122 -78 -70 -78H70Q122 -78 124 -26V4Z', ink[900]),
  area('M-119 0V-26Q-117 -73 -70 -73H70Q117 -73 119 -26V0Z', wood),
  line('M-112 -40Q0 -46 112 -40', fade(dim(board.wood, 0.5), 0.55), 3),
  straps(-71, 71),
  area('M-108 -44Q-100 -67 -70 -68H70Q90 -67 100 -58Q0 -66 -108 -44Z', fade(paper[50], 0.3)),
  rectangle(-119, -9, 238, 9, dim(board.wood, 0.3), 3),
];

// Thrown back, so that one sees its inside; it rises from the hinge.
const openLid = [
  area('M-116 4L-124 -58Q-122 -92 -76 -92H76Q122 -92 124 -58L116 4Z', ink[900]),
  area('M-112 0L-119 -58Q-117 -87 -76 -87H76Q117 -87 119 -58L112 0Z', lit(board.wood, 0.1)),
  area('M-101 0L-107 -54Q-104 -75 -72 -75H72Q104 -75 107 -54L101 0Z', dim(board.darkWood, 0.35)),
  area('M-101 0L-105 -30H105L101 0Z', fade(brass[500], 0.4)),
];

const inside = [
  area(`M-116 ${brim + 2}L-110 ${hinge}H110L116 ${brim + 2}Z`, dim(board.darkWood, 0.5), ink[900], 8),
];

const coin = (x, y) => [
  ellipse(x, y + 3, 17, 8, brass[700]),
  ellipse(x, y, 17, 8, brass[500]),
  ellipse(x, y, 12, 5, brass[200]),
];

const jewel = (x, y, { 300: light, 500: face }) => place(x, y, [
  area('M-13 -4L-7 -12H7L13 -4L0 11Z', face, ink[800], 2.5),
  area('M-7 -12H7L0 -4Z', light),
  area('M-13 -4L-7 -12L0 -4Z', lit(light, 0.3)),
]);

const heap = [
  area('M-106 0Q-96 -26 -60 -30Q-30 -52 4 -48Q44 -52 64 -30Q98 -24 106 0Z', brass[500]),
  [[-78, -14], [-40, -30], [2, -42], [44, -32], [82, -14]].map((spot) => coin(...spot)),
  [[-58, -8], [-18, -22], [24, -22], [60, -8], [0, -6]].map((spot) => coin(...spot)),
  jewel(-36, -14, rose),
  jewel(38, -12, sky),
  jewel(4, -30, leaf),
];

/** Without its lid. */
export const box = [inside, front];

/** Open, with gold heaped over the brim. */
export const open = [place(0, hinge, openLid), inside, place(0, brim + 4, heap), front];

/** On the ground of a scene. */
export const onGround = () => [ellipse(0, -6, 150, 22, fade(ink[900], 0.2)), open];
