// The place behind the stables where something is buried. Low screens show the hole with the chest, long ones also
// the stables and what was dug up before.

import { digger, emptyHole, heap, horseshoe, pot, spade, treasureFound } from '../dig-site.js';
import { boulder, bush } from '../land.js';
import { board, dim, ink, mix, roof } from '../palette.js';
import { gableRoof } from '../roofs.js';
import { box, castShadow, cylinder, onLeftWall, onRightWall, stand } from '../solids.js';
import { area, band, circle, ellipse, line, place, rectangle, transformed } from '../svg.js';
import { cart } from '../town.js';
import { clearing, fromBackToFront, standing, sunlight, undergrowth, woods } from './scenery.js';

export const size = [580, 820];
const [width, height] = size;
const scale = 2.1;

const horse = (coat) => [
  area('M16 4Q18 -18 4 -30L-12 -22Q-20 -16 -24 -10Q-26 -4 -20 -3L-9 -8Q-7 -2 -7 2Z', coat),
  area('M16 4Q18 -18 4 -30L0 -28Q8 -16 4 3Z', dim(coat, 0.45)),
  area('M-2 -28L-1 -37L5 -30Z', coat),
  circle(-8, -18, 1.9, ink[900]),
  ellipse(-20, -8, 3.4, 3, dim(coat, 0.25)),
];

const opening = [
  rectangle(-11, -24, 22, 26, board.darkWood, 1),
  rectangle(-9, -22, 18, 22, dim(board.darkWood, 0.6)),
];
const halfDoor = [rectangle(-11, -6, 22, 8, board.darkWood, 1), rectangle(-9, -5, 18, 5, board.wood)];

/** Their back wall, and who looks out of it. */
const stables = [
  castShadow([-50, -22, 0], [100, 44], 18),
  box([-50, -22, 0], [100, 44, 44], board.wall),
  onLeftWall([-50, 22, 0], line('M1 0V-44M34 0V-44M67 0V-44M99 0V-44M0 -43H100M0 -1H100', board.wood, 3)),
  onRightWall([50, 22, 0], line('M1 0V-44M43 0V-44M0 -43H44M0 -1H44', dim(board.wood, 0.2), 3)),
  [-32, 1, 34].map((x) => onLeftWall([x, 22, 7], opening)),
  gableRoof([-50, -22, 44], [100, 44, 28], roof.war, { rows: 5 }),
  [[-32, '#8A5A3C'], [34, '#D8D2C8']].map(([x, coat]) => stand([x, 22, 14], place(-1, 2, horse(coat), 0.66))),
  [-32, 1, 34].map((x) => onLeftWall([x, 22, 7], halfDoor)),
];

const hay = [cylinder([0, 0, 0], 11, 13, board.straw), band('M-11 -5A11 5.5 0 0 0 11 -5', dim(board.straw, 0.25), 1.6)];

// Woods all round, seen from nearer than those of other pictures.
const nearer = 1.5;
const trees = woods(41, (x, y) => Math.hypot((x * nearer - 290) / 330, (y * nearer - 400) / 330) > 1.12, {
  size: [width / nearer, height / nearer],
  step: 46,
  pines: 0.6,
  colourAt: (y) => mix(board.pine, board.grassShade, Math.max(0, 0.3 - y / 1200)),
});

const isMeadow = (x, y) =>
  Math.hypot((x - 282) / 270, (y - 376) / 140) > 1 && Math.hypot((x - 170) / 120, (y - 610) / 70) > 1;

export const treasureDig = () => [
  clearing('M-60 170Q150 110 330 130T660 170V690Q460 760 280 730T-60 680Z', {
    size,
    light: [[120, 520, 170, 40], [460, 600, 170, 44]],
    dark: [[470, 500, 150, 32], [90, 640, 150, 40]],
  }),
  undergrowth(7, 50, [10, 220, width - 20, 470], isMeadow),
  place(170, 606, emptyHole, scale),
  place(282, 376, treasureFound, scale),
  place(0, 0, fromBackToFront(trees), nearer),
  fromBackToFront(
    standing(stables, [[408, 128, 2.7]]),
    standing(hay, [[176, 246, 2], [216, 262, 2]]),
    standing(transformed('rotate(-9)', spade), [[60, 330, scale]]),
    standing(heap, [[66, 384, scale], [76, 620, 1.1]]),
    standing(digger('#B5533F', [14, -12]), [[496, 424, scale]]),
    standing(cart(), [[448, 596, 3]]),
    standing(pot, [[256, 640, scale], [290, 654, 1.7]]),
    standing(horseshoe, [[214, 664, scale]]),
    standing(bush(), [[548, 540, 1.8], [34, 548, 1.6]]),
    standing(boulder(), [[360, 560, 1.4]]),
  ),
  sunlight(size),
];
