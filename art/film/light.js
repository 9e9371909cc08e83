// The hours of the day: drawings in another light, and what shines by itself.

import { brass, fade, mix } from '../drawings/palette.js';
import { circle, radialGradient, recoloured } from '../drawings/svg.js';

const channels = (colour) => [1, 3, 5].map((start) => parseInt(colour.slice(start, start + 2), 16));

/** A colour under coloured light, as through a tinted glass. */
const under = (light) => (colour) => {
  const tint = channels(light);
  const seen = channels(colour).map((value, index) => Math.round((value * tint[index]) / 255));
  return `#${seen.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
};

/** What shines by itself keeps its colour in any light. */
const shining = new Set([brass[200]]);

/** A drawing under a light. Its air is what distance lays over it. */
export function inLight(drawing, light, { air = light, haze = 0, windows = brass[200] } = {}) {
  const lit = under(light);
  return recoloured(drawing, (colour) => (shining.has(colour) ? windows : mix(lit(colour), air, haze)));
}

export const glow = (x, y, radius, colour, strength = 0.8) =>
  circle(
    x,
    y,
    radius,
    radialGradient(
      {},
      fade(colour, strength),
      [0.3, fade(colour, strength * 0.45)],
      [0.65, fade(colour, strength * 0.12)],
      [1, fade(colour, 0)],
    ),
  );
