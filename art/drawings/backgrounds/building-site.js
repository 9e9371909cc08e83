// A meadow at the edge of the woods, behind the building in its window. How much of the upper and lower end is
// visible depends on the screen.

import { boulder, bush, pine, tree } from '../land.js';
import { board, mix } from '../palette.js';
import { clearing, fromBackToFront, standing, sunlight, undergrowth, woods } from './scenery.js';

export const size = [580, 880];
const [width, height] = size;
const middle = [width / 2, height / 2];

/** How far from the middle: 1 is where the woods begin. */
const distance = (x, y) => Math.hypot((x - middle[0]) / 300, (y - middle[1]) / 205);

const meadow = 'M-40 290Q140 210 330 230T640 300V600Q470 680 280 650T-40 580Z';

const trees = woods(17, (x, y) => distance(x, y) > 1.12, {
  size, step: 42, pines: 0.7, colourAt: (y) => mix(board.pine, board.grassShade, Math.max(0, 0.3 - y / 1600)),
});

export const buildingSite = () => [
  clearing(meadow, {
    size,
    light: [[150, 370, 190, 46], [420, 510, 200, 50]],
    dark: [[430, 370, 170, 40], [130, 540, 160, 38]],
  }),
  undergrowth(9, 46, [20, 310, width - 40, 270], (x, y) => distance(x, y) < 1 && distance(x, y) > 0.5),
  fromBackToFront(
    trees,
    standing(tree(), [[60, 412, 1.25], [98, 378, 1], [532, 460, 1.25]]),
    standing(pine(), [[486, 358, 1.15], [528, 380, 1.4], [560, 362, 1.1]]),
    standing(bush(), [[118, 540, 1.2], [470, 546, 1.1], [548, 560]]),
    standing(boulder(), [[84, 488, 0.9]]),
  ),
  sunlight(size),
];
