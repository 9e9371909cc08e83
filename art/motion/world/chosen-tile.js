// The mark round the chosen tile of the world map: it breathes, so that one finds it again.

import { brass, fade, ink, paper } from '../../drawings/palette.js';
import { area, line, place } from '../../drawings/svg.js';
import { swell } from '../curves.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/world/choose', 'chosen');

// A tile is 128 x 96.
const ground = 'M0 -42L62 0L0 42L-62 0Z';
const corners = 'M-24 -26L0 -42L24 -26M-24 26L0 42L24 26M-38 -16L-62 0L-38 16M38 -16L62 0L38 16';

const mark = picture('mark', [-67, -47, 134, 96], [
  area(ground, fade(brass[300], 0.3)),
  place(0, 2, line(corners, fade(ink[900], 0.25), 8)),
  line(corners, paper[50], 8),
  line(corners, brass[500], 4),
]);

/** The client places it by the middle of its lower edge. */
export const chosenTile = () => ({
  normal: loop(72, (time) => [tile(mark, 0, -48, { size: 1 + swell(time) * 0.07 })]),
});
