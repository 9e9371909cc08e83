// Figures come apart for their movements. Drawings are lists of parts, painted from back to front.

import { scaled } from '../../drawings/svg.js';
import { group, tile } from '../model.js';

/** The parts of a drawing by name. Throws when the drawing has more or fewer of them. */
export function partsOf(drawing, ...names) {
  if (drawing.length !== names.length) {
    throw new Error(`A drawing has ${drawing.length} parts instead of ${names.join(', ')}`);
  }
  return Object.fromEntries(names.map((name, index) => [name, drawing[index]]));
}

/** A maker of pictures that enlarges whatever it is given, frame and drawing alike. */
export const enlarged = (scale, picture) => (name, frame, drawing) =>
  picture(name, frame.map((edge) => Math.round(edge * scale)), scaled(scale, drawing));

/**
 * A piece as a hand moves it over the board: ahead, up, leaning over the edge of its base. If its shadow is a
 * picture of its own, that stays on the ground and shrinks as the piece rises.
 */
export function handled({ shadow, scale }, { ahead = 0, rise = 0, lean = 0, stretch = 0 }, ...tiles) {
  const edge = Math.sign(lean) * 14 * scale;
  return [
    shadow && tile(shadow, ahead * scale, 0, { size: 1 - rise / 70 }),
    group(
      { x: ahead * scale + edge, y: -rise * scale, turn: lean, wide: 1 - stretch / 2, high: 1 + stretch },
      group({ x: -edge }, tiles),
    ),
  ];
}
