// The loading bar of the start-up. The client picks its frames by number and moves the spark along.

import { brass, fade, ink, paper } from '../../drawings/palette.js';
import { border, rectangle, verticalGradient } from '../../drawings/svg.js';
import { arc, polar, several, swell, wave } from '../curves.js';
import { effects } from '../effects.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/login/login0', 'login');
const { glow, spark, star } = effects(picture);

const length = 580;
const steps = 150;

const track = picture('track', [-298, -15, 596, 32], [
  rectangle(-296, -12, 592, 28, fade(ink[900], 0.35), 14),
  rectangle(-296, -13, 592, 26, ink[800], 13),
  border(-295, -12, 590, 24, brass[500], 2, 12),
]);

const filling = picture('filling', [0, -8, length, 16], [
  rectangle(0, -8, length, 16, verticalGradient(brass[200], brass[500]), 8),
  rectangle(6, -5, length - 12, 4, fade(paper[50], 0.55), 2),
]);

/** The first frame is the first step: the bar is never empty, and full in the last frame. */
export const loadingBar = () => ({
  normal: Array.from({ length: steps }, (_, index) => [
    ...tile(track),
    ...tile(filling, -length / 2, 0, { wide: (index + 1) / steps }),
  ]),
});

export const barSpark = () => ({
  normal: loop(44, (time) => [
    tile(glow, 0, 0, { size: 0.95 + swell(time) * 0.12 }),
    tile(star, 0, 0, { size: 1 + swell(time) * 0.06, turn: wave(time) * 10 }),
    several(2, (share, index) => {
      const age = (time + share) % 1;
      return tile(spark, ...polar(index * 40 - 110, 12 + age * 20), { size: arc(age) * 0.7 });
    }),
  ]),
});
