// A builder of the city as an icon: a bust that fits a disc, and his hammer.

import { board, dim, lit } from './palette.js';
import {
  beards, clothColours, complexions, dresses, haircuts, hairColours, headgear, speaker,
} from './portraits/index.js';
import { area, line, place, rectangle, transformed } from './svg.js';

const cloth = clothColours.ochre;

const bust = speaker({
  skin: complexions.tan,
  hair: haircuts.short,
  hairColour: hairColours.chestnut,
  beard: beards.full,
  headgear: headgear.cap,
  dress: dresses.leather,
  cloth,
});

const hammer = [
  line('M0 0V-54', dim(board.wood, 0.3), 8.4),
  line('M-1 0V-54', lit(board.wood, 0.1), 4.6),
  rectangle(-20, -72, 40, 24, dim(board.iron, 0.1), 4),
  rectangle(-20, -72, 40, 9, lit(board.iron, 0.45), 4),
  rectangle(-20, -72, 8, 24, lit(board.iron, 0.25), 3),
];

/** In the box of an icon. Its lower edge follows that of the disc. */
export const builder = [
  place(27, 26.4, transformed('rotate(18)', hammer), 0.32),
  area('M0.6 31.8A23 23 0 0 0 30 33.6V30H0.6Z', cloth),
  place(-2.2, -5.4, bust, 0.31),
];
