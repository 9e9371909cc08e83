// Scenes for events and windows, such as a picnic or a market. Each brings its own ground, as buildings do.

import { banner, door, flag, litWindow } from './fittings.js';
import { emoji } from './icons.js';
import { boulder, bush } from './land.js';
import { board, brass, dim, fade, ink, leaf, lit, owner, paper, plum, roof, rose, sky } from './palette.js';
import { barrel, crate } from './props.js';
import { gableRoof } from './roofs.js';
import { box, castShadow, edge, onLeftWall, onRightWall, patch, slab, stand } from './solids.js';
import { area, circle, ellipse, line, place, scaled, transformed } from './svg.js';
import { someone, stall } from './town.js';

/** An icon that stands on a point of the board, so many units wide. */
const thing = (point, name, size) => stand(
  point,
  ellipse(1, -1, size * 0.42, size * 0.16, fade(ink[900], 0.16)),
  place(-size / 2, -size * 0.92, scaled(size / 32, emoji(name)())),
);

const checks = [0, 1, 2, 3, 4, 5, 6, 7].flatMap((row) => [0, 2, 4, 6].map((column) =>
  patch([(column + (row % 2)) * 9 - 36, row * 9 - 36], [9, 9], fade(rose[500], 0.75), 0)));

export const picnic = () => [
  patch([-33, -33], [72, 72], fade(ink[900], 0.12), 4),
  patch([-36, -36], [72, 72], paper[50], 4),
  checks,
  thing([-28, -20, 0], 'basket', 38),
  thing([16, -26, 0], 'bread', 24),
  thing([-24, 14, 0], 'poultry-leg', 24),
  thing([32, -6, 0], 'cheese-wedge', 18),
  thing([16, 2, 0], 'pie', 28),
  thing([-6, 22, 0], 'steaming-bowl', 25),
  thing([24, 26, 0], 'cherries', 18),
];

export const market = () => [
  slab([-38, -38], [76, 76], board.paving),
  stand([-36, -36, 4], flag(50, roof.gold, 1.1)),
  stand([0, -26, 4], scaled(1.25, stall(rose[500]))),
  stand([-26, 4, 4], scaled(1.25, stall(sky[500]))),
  [[32, -10, 3], [6, 4, 1], [-4, 30, 5]].map(([x, y, who]) => stand([x, y, 4], scaled(1.1, someone(who)))),
  barrel([-34, 32, 4]),
  crate([16, 20, 4]),
  crate([26, 20, 4]),
  thing([24, 34, 4], 'basket', 15),
];

const shard = ([x, y], turn, size) => stand([x, y, 4], transformed(
  `rotate(${turn}) scale(${size})`,
  area('M-8 -2Q-2 -8 7 -5L9 1Q2 -2 -5 4Z', roof.store),
  area('M-5 4Q2 -2 9 1L8 3.4Q1 0.6 -4 6.4Z', dim(roof.store, 0.35)),
));

export const crockery = () => [
  slab([-35, -35], [70, 70]),
  castShadow([-30, -30, 4], [58, 22], 10),
  [[-28, -8], [22, -8], [22, -28]].map(([x, y]) => box([x, y, 4], [4, 4, 16], board.darkWood)),
  box([-30, -30, 20], [58, 27, 4], board.wood),
  thing([-20, -17, 24], 'amphora', 34),
  thing([0, -17, 24], 'teapot', 26),
  thing([18, -17, 24], 'honey-pot', 22),
  stand(
    [-14, 20, 4],
    ellipse(2, 0, 16, 5, fade(ink[900], 0.15)),
    transformed('rotate(74) translate(-26 -16)', emoji('amphora')()),
  ),
  shard([10, 10], 0, 1),
  shard([22, 18], 50, 0.8),
  shard([4, 26], -30, 1.1),
  shard([24, 0], 140, 0.7),
  shard([20, 30], 10, 0.7),
];

// The carpet runs from the seat down the steps. Each piece is [y, z, depth, height].
const carpet = [[-10, 14, 26, 0.8], [16, 9, 0.8, 5.8], [17, 9, 7, 0.8], [24, 4, 0.8, 5.8], [25, 4, 12, 0.8]];

export const throne = () => [
  slab([-38, -38], [76, 76], board.paving),
  [[-34, 2], [2, -34]].map((point) =>
    stand([...point, 4], line('M0 0V-66', board.darkWood, 2.6), place(0, -64, scaled(1.7, banner(roof.war))))),
  box([-32, -32, 4], [56, 56, 5], board.masonry),
  box([-27, -27, 9], [43, 43, 5], board.masonry),
  carpet.map(([y, z, depth, height]) => box([-13, y, z], [16, depth, height], rose[500])),
  box([-22, -22, 14], [34, 6, 52], brass[500]),
  box([-17, -17, 37], [24, 1, 22], rose[500]),
  [-19, 9].map((x) => stand([x, -19, 66], circle(0, -3, 4, brass[300]))),
  box([-22, -16, 14], [6, 22, 24], brass[500]),
  box([-16, -16, 14], [22, 20, 14], rose[500]),
  box([6, -16, 14], [6, 22, 24], brass[500]),
];

function gift([x, y, z], [width, depth, height], colour, ribbon) {
  const [right, front, top] = [x + width, y + depth, z + height];
  const [middleX, middleY] = [x + width / 2, y + depth / 2];
  return [
    castShadow([x, y, z], [width, depth], height / 2),
    box([x, y, z], [width, depth, height], colour),
    edge([[middleX, front, z], [middleX, front, top], [middleX, y, top]], ribbon, 3.4),
    edge([[right, middleY, z], [right, middleY, top], [x, middleY, top]], ribbon, 3.4),
    stand([middleX, middleY, top], [-5, 5].map((side) => ellipse(side, -4, 5, 3.4, ribbon))),
    stand([middleX, middleY, top], circle(0, -3, 2.4, dim(ribbon, 0.2))),
  ];
}

export const gifts = () => [
  slab([-35, -35], [70, 70]),
  gift([-30, -30, 4], [34, 34, 30], plum[500], brass[300]),
  gift([8, -28, 4], [22, 22, 18], sky[500], paper[50]),
  gift([-28, 8, 4], [22, 20, 22], rose[500], brass[300]),
  gift([0, 8, 4], [18, 18, 12], leaf[500], paper[50]),
  gift([22, 4, 4], [10, 10, 8], brass[500], rose[500]),
  gift([-22, -22, 34], [18, 18, 14], paper[50], rose[500]),
];

const pointer = (up, side, colour) => place(0, -up, transformed(
  `scale(${side} 1)`,
  area('M-6 -6H26L33 0L26 6H-6Z', colour, dim(colour, 0.3), 1.2),
  line('M2 -1.5H20M2 2.5H14', fade(paper[50], 0.7), 1.8),
));

export const signpost = () => [
  slab([-26, -26], [52, 52]),
  stand([-16, -10, 4], bush()),
  stand(
    [0, 0, 4],
    ellipse(6, 1, 16, 5, fade(ink[900], 0.16)),
    line('M0 0V-92', board.darkWood, 5),
    line('M-1.4 0V-92', lit(board.darkWood, 0.2), 1.4),
    pointer(84, 1, roof.war),
    pointer(68, -1, owner.lord),
    pointer(52, 1, roof.farm),
    pointer(36, -1, roof.gold),
  ),
  stand([16, 4, 4], boulder()),
];

export const belfry = () => [
  slab([-32, -32], [64, 64], board.paving),
  castShadow([-26, -12, 4], [52, 24], 12),
  box([-26, -12, 4], [52, 24, 12], board.masonry),
  [-22, 18].map((x) => box([x, -2, 16], [4, 4, 66], board.darkWood)),
  thing([0, 0, 26], 'bell', 40),
  box([-22, -2, 78], [44, 4, 4], board.wood),
  gableRoof([-26, -8, 82], [52, 16, 12], owner.lord),
];

const wheel = [
  circle(0, 0, 12, board.darkWood),
  circle(0, 0, 8.6, board.straw),
  line('M-9 0H9M0 -9V9M-6 -6L6 6M6 -6L-6 6', board.darkWood, 2),
  circle(0, 0, 3, board.darkWood),
];

export const caravan = () => [
  slab([-38, -34], [76, 68]),
  castShadow([-30, -18, 4], [52, 28], 16),
  box([-30, -18, 16], [52, 28, 30], rose[500]),
  onLeftWall([-30, 10, 16], line('M2 -2H50M2 -28H50', brass[300], 2.4)),
  [-16, 10].map((x) => onLeftWall([x, 10, 26], litWindow(10, 14))),
  onRightWall([22, -4, 16], door(13, 24)),
  gableRoof([-30, -18, 46], [52, 28, 14], roof.learning),
  [-18, 12].map((x) => onLeftWall([x, 12, 14], wheel)),
  thing([32, 14, 4], 'banjo', 24),
  thing([6, 28, 4], 'fire', 16),
];
