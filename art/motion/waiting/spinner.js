// A ring of dots that turns about an hourglass. The client places it by its upper left corner.

import { emoji } from '../../drawings/icons.js';
import { fade, ink } from '../../drawings/palette.js';
import { signs } from '../../drawings/signs.js';
import { circle, place } from '../../drawings/svg.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/juhua', 'wait');

const ring = picture('ring', [-32, -32, 64, 64], [
  circle(0, 0, 31.5, fade(ink[900], 0.68)),
  place(-32, -32, signs.spinner()),
]);
const glass = picture('glass', [-14, -14, 28, 28], place(-12, -12, emoji('hourglass-done')(), 0.75));

export const spinner = () => ({
  normal: loop(72, (time) => [tile(ring, 32, 32, { turn: time * 360 }), tile(glass, 32, 32)]),
});
