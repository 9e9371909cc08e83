// The treasure chest, seen from the front, in the pieces that move. It stands on its origin.

import { board, brass, dim, fade, ink, leaf, lit, paper, rose, sky } from './palette.js';
import { glint } from './shine.js';
import { bulge } from './solids.js';
import {
  area, circle, ellipse, horizontalGradient, line, place, radialGradient, rectangle, verticalGradient,
} from './svg.js';

/** Where the lid hangs, and where the opening begins. */
export const hinge = -126;
export const brim = -104;

const planks = verticalGradient(lit(board.wood, 0.16), board.wood, dim(board.wood, 0.2));
const seam = fade(dim(board.wood, 0.6), 0.6);
const metal = horizontalGradient(brass[200], [0.4, brass[300]], brass[500]);
const velvet = verticalGradient(dim(rose[700], 0.45), dim(rose[700], 0.1));

const rivets = (x, top, height) => [0.2, 0.8].map((share) => [
  circle(x, top + height * share + 1, 4, brass[700]),
  circle(x, top + height * share, 3.4, brass[200]),
]);

const straps = (top, height) => [-82, 82].map((x) => [
  rectangle(x - 15, top, 30, height, brass[700]),
  rectangle(x - 14, top, 26, height, metal),
  rivets(x - 1, top, height),
]);

const front = [
  rectangle(-122, brim, 244, 104, planks, 9),
  line('M-118 -70H118M-118 -39H118', seam, 2.6),
  line('M-118 -67.6H118M-118 -36.6H118', fade(lit(board.wood, 0.6), 0.4), 1.4),
  straps(brim + 10, 84),
  rectangle(-122, brim, 244, 104, bulge, 9),
  rectangle(-125, -13, 250, 13, dim(board.darkWood, 0.12), 5),
  rectangle(-125, -13, 250, 4, lit(board.darkWood, 0.25), 2),
  rectangle(-125, brim - 3, 250, 15, brass[700], 5),
  rectangle(-125, brim - 3, 250, 12, metal, 5),
  rectangle(-121, brim - 1, 210, 3, fade(paper[50], 0.6), 1.5),
];

export const lock = [
  area('M-26 -30H26V8Q26 26 0 34Q-26 26 -26 8Z', brass[700], brass[700], 4),
  area('M-25 -31H24V6Q24 23 -0.6 31Q-25 23 -25 6Z', metal),
  area('M-25 -31H24V-26H-20V8Q-20 18 -12 24Q-25 18 -25 6Z', fade(paper[50], 0.5)),
  circle(0, -5, 7, dim(board.darkWood, 0.6)),
  area('M-3.4 -4H3.4L6 14H-6Z', dim(board.darkWood, 0.6)),
];

/** Shut, from the front; its lower edge is the origin. */
export const lid = [
  area('M-122 0V-26Q-120 -76 -70 -76H70Q120 -76 122 -26V0Z', planks),
  line('M-117 -30H117M-108 -53H108', seam, 2.6),
  line('M-117 -27.6H117M-108 -50.6H108', fade(lit(board.wood, 0.6), 0.4), 1.4),
  straps(-76, 70),
  area('M-122 0V-26Q-120 -76 -70 -76H70Q120 -76 122 -26V0Z', bulge),
  area('M-106 -50Q-98 -70 -70 -71H66Q88 -70 97 -62Q0 -68 -106 -50Z', fade(paper[50], 0.34)),
  rectangle(-125, -13, 250, 13, brass[700], 5),
  rectangle(-125, -13, 250, 10, metal, 5),
];

// Thrown back, so that one sees its inside; it rises from the hinge.
const openLid = [
  area('M-114 4L-122 -56Q-120 -91 -76 -91H76Q120 -91 122 -56L114 4Z', planks),
  area('M-114 4L-122 -56Q-120 -91 -76 -91H76Q120 -91 122 -56L114 4Z', bulge),
  area('M-116 -57Q-114 -86 -76 -86H76Q96 -86 106 -79Q0 -84 -116 -57Z', fade(paper[50], 0.3)),
  area('M-100 4L-107 -54Q-104 -77 -72 -77H72Q104 -77 107 -54L100 4Z', brass[700]),
  area('M-98 4L-104 -53Q-101 -73 -71 -73H71Q101 -73 104 -53L98 4Z', velvet),
  area('M-98 4L-101 -22Q0 -44 101 -22L98 4Z', fade(brass[500], 0.3)),
];

const inside = [
  area(`M-120 ${brim + 2}L-112 ${hinge}H112L120 ${brim + 2}Z`, dim(board.wood, 0.3)),
  area(`M-110 ${brim + 2}L-104 ${hinge + 3}H104L110 ${brim + 2}Z`, dim(rose[700], 0.5)),
];

const coin = (x, y) => [
  ellipse(x, y + 3, 17, 8, brass[700]),
  ellipse(x, y, 17, 8, brass[500]),
  ellipse(x, y, 12, 5, brass[200]),
];

const jewel = (x, y, { 300: light, 500: face, 700: rim }) => place(x, y, [
  area('M-14 -4L-7.6 -13H7.6L14 -4L0 12Z', face, rim, 2),
  area('M0 12L-5 -4H5Z', lit(face, 0.2)),
  area('M-7.6 -13H7.6L5 -4H-5Z', light),
  area('M-14 -4L-7.6 -13L-5 -4Z', lit(light, 0.45)),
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

export const shut = [front, place(0, brim, [lid, lock])];

/** On the ground of a scene. */
export const onGround = (chest) => [ellipse(0, -4, 152, 22, fade(ink[900], 0.2)), chest];

/** Shut, in a magic light. */
export const magical = () => [
  ellipse(0, -104, 160, 118, radialGradient({}, fade(brass[200], 0.75), fade(brass[200], 0.4), fade(brass[200], 0))),
  onGround(shut),
  [[-134, -150, 1.5], [-96, -198, 1], [128, -168, 1.8], [84, -206, 0.9], [146, -88, 1], [-150, -70, 0.8]]
    .map(([x, y, size]) => place(x, y, glint, size)),
];
