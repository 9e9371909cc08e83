// Light, smoke and confetti for every sheet that needs them. The soft ones are small and may grow a lot.

import { randomNumbers } from '../drawings/backgrounds/scenery.js';
import { brass, fade, ink, leaf, lit, paper, rose, sky } from '../drawings/palette.js';
import { beams, glint } from '../drawings/shine.js';
import { starOf } from '../drawings/stars.js';
import { area, circle, ellipse, place, radialGradient, rectangle, ring } from '../drawings/svg.js';
import { arc, during, polar, several, slowDown } from './curves.js';
import { tile } from './model.js';

const square = (size) => [-size / 2, -size / 2, size, size];

const roundLight = (radius, colour) => circle(0, 0, radius, radialGradient(
  {},
  fade(colour, 0.9), [0.35, fade(colour, 0.4)], [1, fade(colour, 0)],
));

export const glowOf = (picture, name, colour) => picture(name, square(64), roundLight(32, colour));

/**
 * A wheel of beams that fade on their way out, with a light in its middle or without one. It looks the same
 * after a turn of 360 / count degrees.
 */
export const beamsOf = (picture, name, colour, { count, middle } = {}) =>
  picture(name, square(220), [middle && roundLight(92, middle), beams(110, colour, count)]);

const ball = (light, shade) => [
  circle(0, 0, 13, light),
  area('M9.2 -9.2A13 13 0 1 1 -9.2 9.2A15 15 0 0 0 9.2 -9.2Z', shade),
];

const thick = ball('#F6F0E4', '#DDD3CE');
const cloud = [[-30, -4, 1.5], [30, -2, 1.4], [2, -24, 2], [-16, 14, 1.5], [18, 15, 1.6]];

const coin = [
  circle(0, 1, 10, brass[700]),
  circle(0, 0, 10, brass[500]),
  circle(0, 0, 7.4, brass[300]),
  rectangle(-1.6, -4.4, 3.2, 8.8, brass[700], 1.2),
];

const chip = (colour) => [
  rectangle(-5, -3.4, 10, 7.4, ink[800], 2),
  rectangle(-5, -4, 10, 7, colour, 2),
  rectangle(-5, -4, 10, 2.4, lit(colour, 0.4), 1.2),
];

const chipColours = Object.entries({ blue: sky[500], red: rose[500], green: leaf[500], gold: brass[500] });

/** What a sheet may need. It takes only the pictures that its models show. */
export const effects = (picture) => ({
  glow: glowOf(picture, 'glow', brass[200]),
  beams: beamsOf(picture, 'beams', brass[200]),
  shine: beamsOf(picture, 'shine', brass[200], { middle: brass[200] }),
  spark: picture('spark', square(24), glint),
  star: picture('star', square(38), starOf({ light: brass[200], face: brass[300], rim: brass[700] }, 14)),
  ripple: picture('ripple', square(64), ring(0, 0, 29, fade(paper[50], 0.8), 3)),
  shade: picture('shade', [-32, -12, 64, 24], ellipse(0, 0, 32, 12, fade(ink[900], 0.25))),
  smoke: picture('smoke', square(28), ball(fade('#F3EDE1', 0.75), fade('#A79CA6', 0.3))),
  puff: picture('puff', square(28), thick),
  cloud: picture('cloud', square(104), cloud.map(([x, y, size]) => place(x, y, thick, size))),
  coin: picture('coin', square(22), coin),
  chips: chipColours.map(([name, colour]) => picture(`chip_${name}`, square(12), chip(colour))),
});

/** Pieces thrown up: as far as reach to both sides, as high as rise, and down again to fall. */
export function thrown(pieces, { count, reach, rise, fall, size, seed }) {
  const random = randomNumbers(seed * 7919);
  random(); // the first one hardly depends on the seed
  const throws = several(count, (share, index) => ({
    piece: pieces[index % pieces.length],
    across: (share * 2 - 1 + random() * 0.3) * reach,
    up: rise * (0.4 + random() * 0.6),
    start: random() * 0.15,
    spin: (random() - 0.5) * 1100,
    ownSize: size * (0.8 + random() * 0.4),
  }));
  return (time) => throws.map(({ piece, across, up, start, spin, ownSize }) => {
    const age = during(time, start, 0.85 + start);
    const way = (slowDown(age) + age) / 2; // fast at first, then carried by the air
    return age > 0 && tile(piece, across * way, fall * way - up * 4 * way * (1 - way), {
      turn: spin * way,
      size: ownSize,
      opacity: 1 - during(age, 0.8, 1),
    });
  });
}

/** Pieces that fly off to all sides and vanish there. */
export const burst = (pieces, { count, from, to, size, turn = 0 }) => (time) =>
  several(count, (share, index) => {
    const distance = from + (to - from) * slowDown(time) * (index % 2 ? 1 : 0.8);
    return tile(pieces[index % pieces.length], ...polar(share * 360 + turn, distance), {
      size: arc(time) ** 0.7 * size,
      turn: time * 90,
    });
  });
