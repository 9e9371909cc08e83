// Work in progress: a hammer drives a peg into a beam, two strokes and a rest.

import { board, brass, dim, fade, ink, lit } from '../../drawings/palette.js';
import { area, ellipse, line, rectangle } from '../../drawings/svg.js';
import { arc, during, slowDown, speedUp, through } from '../curves.js';
import { effects } from '../effects.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/scene/cityScene', 'city');
const { puff } = effects(picture);

const beam = picture('beam', [-32, -16, 64, 24], [
  ellipse(0, 1, 30, 7, fade(ink[900], 0.25)),
  rectangle(-24, -14, 48, 16, ink[900], 4),
  rectangle(-22, -12, 44, 12, dim(board.wood, 0.2), 2.5),
  rectangle(-22, -12, 44, 5, lit(board.wood, 0.3), 2.5),
]);

const peg = picture('peg', [-7, -20, 14, 22], [
  area('M-5 -16Q0 -19 5 -16V0H-5Z', brass[300], ink[900], 3),
  area('M0 -17.4Q3 -17.4 5 -16V0H0Z', brass[500]),
]);

// It is held by the end of its handle and strikes with its lower side.
const hammer = picture('hammer', [-48, -16, 54, 32], [
  line('M0 0H-30', ink[900], 9),
  line('M0 0H-30', board.wood, 5),
  rectangle(-45, -14, 18, 28, ink[900], 5),
  rectangle(-42.5, -11.5, 13, 23, board.iron, 3),
  rectangle(-42.5, -11.5, 5, 23, lit(board.iron, 0.5), 2.5),
]);

const [first, second] = [0.32, 0.58];

const raised = (time) => through(
  time,
  [0, 20], [0.2, 62], [first, 0, speedUp], [0.44, 34, slowDown], [second, 0, speedUp],
  [0.68, 12, slowDown], [0.85, 10], [1, 20],
);

const driven = (time) => through(
  time,
  [first, 0], [first + 0.02, 3], [second, 3], [second + 0.02, 6], [0.8, 6], [1, 0],
);

const dust = (age) =>
  [-1, 1].map((side) => tile(puff, 22 + side * (8 + age * 12), -18 - age * 5, { size: arc(age) * 0.34 }));

export const construction = () => ({
  normal: loop(66, (time) => [
    tile(peg, 22, -12 + driven(time)),
    tile(beam, 30, -4),
    tile(hammer, 58, -41 + driven(time), { turn: raised(time) }),
    [first, second].map((stroke) => dust(during(time, stroke, stroke + 0.2))),
  ]),
});
