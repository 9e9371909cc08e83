// What the game writes on its boards.

import { lettering, widthOf } from '../drawings/lettering.js';
import { brass, fade, ink, paper } from '../drawings/palette.js';
import { circle, line, place, rectangle } from '../drawings/svg.js';

export const written = (text, x, y, size, colour = paper[50]) =>
  lettering(String(text), { x, y, size, colour, edgeWidth: 0 });

const padlock = [
  line('M11 14V11A4 4 0 0 1 19 11V14', brass[300], 2.4),
  rectangle(8.5, 13, 13, 10, brass[300], 2),
];

const badge = (level) => [
  circle(15, 15, 12, brass[700]),
  circle(15, 14.6, 10, brass[300]),
  written(level, 15, 14.4, 14, ink[900]),
];

/** The name of a building with its level, or with a padlock. Its upper left corner is at x, y. */
export function title(x, y, name, level) {
  const length = widthOf(name, 18);
  return place(x, y, [
    rectangle(0, 0, length + 46, 30, fade(ink[900], 0.78), 13),
    level ? badge(level) : padlock,
    written(name, 32 + length / 2, 14.6, 18, level ? paper[50] : ink[200]),
  ]);
}
