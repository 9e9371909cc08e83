// What grows and stands on the battlefield where no squad does, and the brook at its lower end.

import { boulder, bush, flower, pine, tuft } from '../land.js';
import { board, brass, dim, fade, ink, lit, mix, paper, rose, sky } from '../palette.js';
import { area, circle, ellipse, line, place, rectangle } from '../svg.js';
import { meadow, swell } from './battlefield.js';
import { fromBackToFront, river, standing } from './scenery.js';

const white = flower(paper[50]);
const yellow = flower(brass[300]);
const pink = flower(rose[300]);
const blue = flower(sky[300]);

const shade = (x, y, width, height) => ellipse(x, y, width, height, fade(mix(board.grassShade, board.pine, 0.5), 0.3));

const reed = [
  line('M0 0Q1 -12 -1 -24', mix(board.pine, board.grassShade, 0.4), 1.8),
  line('M-0.6 -18L-1 -25', board.darkWood, 3.6),
];
const blades = line(
  'M-6 0Q-7 -10 -12 -15M-2 0Q-3 -13 -5 -20M2 0Q3 -12 4 -19M6 0Q8 -9 12 -13',
  mix(board.pine, board.grassShade, 0.5), 2.2,
);
const pad = [ellipse(0, 0, 6, 2.6, board.pine), ellipse(-0.8, -0.6, 4.6, 1.7, board.grassShade)];
const lily = [pad, area('M-3.4 -1L-2 -5L0 -2.4L2 -5L3.4 -1Q0 0.8 -3.4 -1Z', paper[50]), circle(0, -1.8, 1, rose[300])];

const crown = [[2, -50, 21], [-18, -42, 16], [21, -40, 16], [2, -36, 17]];
const leaves = (colour, shift, smaller) => crown.map(([x, y, r]) => circle(x - shift, y - shift, r - smaller, colour));
const oak = [
  ellipse(6, 1, 24, 7, fade(ink[900], 0.15)),
  area('M-5 0Q-2 -10 -4 -24H5Q3 -10 7 0Q1 2.4 -5 0Z', board.darkWood),
  line('M1 -20L12 -32M0 -22L-10 -32', board.darkWood, 3.4),
  leaves(dim(board.grassShade, 0.26), 0, 0),
  leaves(board.grassShade, 2.4, 2.6),
  [[-5, -59, 10], [-24, -47, 7.6], [13, -49, 6.4]].map(([x, y, r]) => circle(x, y, r, lit(board.grassShade, 0.3))),
];

const grove = () => [
  shade(6, 1, 52, 12),
  fromBackToFront(
    standing(oak, [[-24, -12, 1.05], [22, -4, 1.3]]),
    standing(bush(), [[-36, 0, 1.7], [2, 4, 1.3]]),
    standing(white, [[-16, 6], [-8, 9], [44, 7]]),
    standing(pink, [[-22, 9], [50, 4]]),
    standing(tuft, [[16, 9, 1.1], [-48, 5]]),
  ),
];

const pines = () => [
  shade(6, 1, 50, 12),
  fromBackToFront(
    standing(pine(), [[-28, -8, 1.9], [24, -10, 2.1]]),
    standing(pine(mix(board.pine, board.grassShade, 0.25)), [[-4, 0, 2.5]]),
    standing(boulder(), [[34, 4, 1.7]]),
    standing(bush(), [[-40, 4, 1.4]]),
    standing(yellow, [[14, 8], [20, 5], [-22, 8]]),
    standing(tuft, [[48, 7, 1.1], [6, 10]]),
  ),
];

const pond = () => [
  ellipse(0, -8, 58, 18, mix(board.sand, board.grassShade, 0.45)),
  ellipse(0, -9, 53, 15, board.waterDeep),
  ellipse(0, -6.6, 50, 12, board.water),
  line('M-28 -8h12M4 -3h14M14 -11h8', fade(paper[50], 0.65), 2),
  place(-8, -4, lily, 1.3),
  place(6, -8, pad, 1.2),
  place(-22, -12, pad),
  fromBackToFront(
    standing(blades, [[34, -18], [-44, -14, 0.9]]),
    standing(reed, [[40, -18, 1.5], [46, -15, 1.25], [33, -20, 1.2], [-48, -14, 1.2]]),
    standing(boulder(), [[-46, 1, 1.4], [-31, 6, 0.9]]),
    standing(bush(), [[50, 4, 1.3]]),
    standing(white, [[-16, 12], [-9, 10], [30, 9]]),
    standing(blue, [[-2, 13], [36, 11]]),
  ),
];

const rocks = () => [
  shade(4, 2, 50, 11),
  fromBackToFront(
    standing(boulder(mix(board.stone, board.sand, 0.15)), [[-14, -6, 3.4], [22, -2, 2.5]]),
    standing(boulder(), [[-40, 3, 1.5], [42, 5, 1.2]]),
    standing(bush(), [[3, 2, 1.5]]),
    standing(blades, [[-28, 4, 0.9], [32, 6, 0.8]]),
    standing(yellow, [[-14, 8], [-8, 11], [-20, 11]]),
    standing(white, [[14, 9], [20, 11]]),
  ),
];

const stack = [
  ellipse(4, 1, 27, 7, fade(ink[900], 0.15)),
  area('M-24 -2Q-25 -34 0 -44Q25 -34 24 -2Q0 7 -24 -2Z', board.straw),
  area('M5 -43Q25 -34 24 -2Q14 2 5 2Q15 -20 5 -43Z', dim(board.straw, 0.2)),
  area('M-22 -12Q-20 -34 -2 -43Q-12 -26 -14 0Q-20 0 -24 -2Z', lit(board.straw, 0.4)),
  line('M-10 -10l3 -9M4 -6l2 -10M-2 -24l2 -8M12 -18l-1 -8', dim(board.straw, 0.3), 1.6),
];
const post = [line('M0 0V-19', board.darkWood, 4.6), line('M-0.8 -1V-19', board.wood, 2.2)];
const fence = [
  line('M-54 -14L0 -12L54 -15M-54 -7L0 -5L54 -8', dim(board.wood, 0.2), 3.6),
  line('M-54 -15L0 -13L54 -16M-54 -8L0 -6L54 -9', lit(board.wood, 0.2), 1.6),
  [-46, -16, 16, 46].map((x) => place(x, -1, post)),
];

const hay = () => [
  fromBackToFront(
    standing(fence, [[0, -16]]),
    standing(stack, [[-16, -4, 1.1]]),
    standing(stack, [[24, 3, 0.75]]),
    standing(bush(), [[50, 0, 1.3]]),
    standing(pink, [[-44, 5], [-38, 8], [44, 8]]),
    standing(white, [[-50, 9], [2, 10]]),
    standing(tuft, [[-30, 10], [54, 9]]),
  ),
];

const mushroom = [
  line('M0 0V-5', paper[100], 3),
  area('M-5.4 -4Q-4.6 -11 0 -11Q4.6 -11 5.4 -4Q0 -2.6 -5.4 -4Z', rose[500]),
  circle(-1.6, -7.6, 1, paper[50]),
  circle(2, -6, 0.8, paper[50]),
];
const trunk = [
  ellipse(4, 2, 42, 6, fade(ink[900], 0.16)),
  area('M-34 -16L32 -19Q40 -10 34 0L-34 1Z', dim(board.wood, 0.2)),
  area('M-34 -16L32 -19Q36 -16 36 -12L-34 -9Z', lit(board.wood, 0.12)),
  line('M-14 -5h18M10 -8h16M-20 -12h12', dim(board.wood, 0.42), 1.6),
  ellipse(-34, -7.5, 5, 8.6, lit(board.wood, 0.4)),
  ellipse(-34, -7.5, 2.4, 4.4, mix(board.wood, board.sand, 0.3)),
  area('M0 -18Q6 -23 14 -19Q20 -22 24 -18.6Q20 -14 14 -15Q6 -13 0 -18Z', board.grassShade),
];

const mossyLog = () => [
  shade(4, 2, 50, 11),
  fromBackToFront(
    standing(bush(), [[-38, -10, 2], [30, -14, 2.2], [6, -18, 1.7]]),
    standing(trunk, [[2, 0]]),
    standing(mushroom, [[-10, 6, 1.2], [-1, 8], [44, 2, 1.1]]),
    standing(blades, [[24, 7, 0.8], [-46, 5, 0.8]]),
    standing(blue, [[12, 8], [18, 11]]),
    standing(white, [[-26, 9], [-20, 11]]),
  ),
];

const bridge = [
  rectangle(-66, -36, 132, 48, dim(board.wood, 0.45), 3),
  Array.from({ length: 8 }, (_, plank) =>
    rectangle(-64, -38 + plank * 6, 128, 5, lit(board.wood, plank % 2 ? 0 : 0.12), 1)),
  [-62, 62].map((x) => [
    line(`M${x} 12V-8M${x} -34V-54`, board.darkWood, 6),
    line(`M${x} -50V-6`, dim(board.wood, 0.1), 4.4),
    line(`M${x - 1} -50V-8`, lit(board.wood, 0.35), 1.6),
  ]),
];

export const brookSize = [640, 150];

/** Before all of the field: its last swell, and the way over a brook. */
export const brook = () => [
  swell({
    top: 22, rise: 9, phase: 1.9, foot: 150,
    wayOn: (y) => ({ middle: 317, half: 46 + y / 14 }),
    colours: (y, light) => meadow(1000 + y, light),
  }),
  river([[-30, 106], [80, 96], [200, 106], [330, 98], [470, 106], [670, 98]], 44),
  line('M60 98h26M120 110h18M196 94h22M420 100h24M500 112h18M560 94h26', fade(paper[50], 0.55), 2.6),
  place(318, 112, bridge),
  place(150, 96, lily, 1.7),
  place(172, 104, pad, 1.5),
  place(128, 90, pad, 1.3),
  fromBackToFront(
    standing(blades, [[22, 74, 1.3], [226, 74, 1.1], [420, 74, 1.1], [604, 74, 1.3]]),
    standing(reed, [[30, 76, 1.7], [38, 78, 1.4], [16, 76, 1.3], [610, 76, 1.6], [598, 77, 1.3]]),
    standing(boulder(), [[240, 78, 1.5], [400, 76, 1.3], [92, 134, 2], [470, 130, 1.6]]),
    // Where the way comes over the swell, since it lies a little elsewhere on each screen.
    standing(bush(), [[248, 33, 1.4], [268, 35, 1.5], [368, 34, 1.5], [388, 33, 1.3]]),
    standing(bush(), [[12, 142, 3], [54, 148, 2.4], [620, 146, 3], [214, 146, 1.8], [420, 146, 2]]),
    standing(blades, [[120, 144, 1.4], [180, 146, 1.2], [520, 146, 1.4]]),
    standing(yellow, [[70, 52, 1.3], [82, 57, 1.3], [60, 58, 1.3], [470, 50, 1.3], [482, 54, 1.3]]),
    standing(white, [[180, 56, 1.3], [192, 52, 1.3], [560, 58, 1.3], [548, 54, 1.3], [148, 146, 1.4]]),
    standing(pink, [[200, 58, 1.3], [552, 60, 1.3], [34, 60, 1.3]]),
    standing(tuft, [[110, 54, 1.3], [240, 52, 1.2], [400, 56, 1.3], [520, 50, 1.3], [612, 54, 1.2]]),
  ),
];

/** They stand on their origin. The height is what they take above it. */
export const thickets = {
  grove: { high: 98, draw: grove },
  pines: { high: 98, draw: pines },
  pond: { high: 60, draw: pond },
  rocks: { high: 60, draw: rocks },
  hay: { high: 60, draw: hay },
  log: { high: 60, draw: mossyLog },
};
