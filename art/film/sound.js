// What the film lets hear: its tune, and what happens in its scenes.

import { crumbs, metal, stone, swish, thud, wood } from '../sound/effects/materials.js';
import { beat as stroke } from '../sound/instruments/drums.js';
import { recipes } from '../sound/recipes.js';
import { noise } from '../sound/synthesis/noise.js';
import { master } from '../sound/synthesis/mastering.js';
import { mixIn, together } from '../sound/synthesis/signal.js';
import { beat, startOf } from './film.js';
import * as city from './scenes/city.js';
import * as dawn from './scenes/dawn.js';
import * as giant from './scenes/giant.js';
import * as march from './scenes/march.js';

const rise = (time) => Math.sin(Math.PI * time) ** 2;

const wind = noise({
  seconds: 9 * beat,
  frequency: (time) => 300 + 260 * rise(time),
  width: 0.7,
  level: rise,
});

const chirp = (from, to, seconds) =>
  noise({
    seconds,
    frequency: (time) => from + (to - from) * time,
    width: 0.02,
    level: (time) => rise(time) * 3,
  });
const bird = together(
  [0, chirp(3200, 4100, 0.07)], [0.1, chirp(3900, 3300, 0.06)], [0.2, chirp(3300, 4300, 0.09)],
);

/** A piece is set down on the board; a large one is heard deeper. */
const setDown = (size) => together([0, wood(430 / size, 0.13, 0.7)], [0, thud(150 / size, 0.12 * size), 0.6]);

const hoof = (pitch) => together([0, wood(pitch, 0.06, 0.6)], [0, thud(pitch / 3, 0.08), 0.6]);

const rumble = noise({ seconds: 3.4 * beat, frequency: 130, width: 1.4, level: (time) => rise(time) * 2.4 });

const blow = together(
  [0, thud(64, 0.7), 1.2], [0, stone(150, 0.5), 0.8], [0, metal(240, 1.1, 0.8), 0.35], [0, stroke(70), 1],
  [0.08, crumbs(16, 1, 380), 0.7],
);

// Each [scene, beat in it, sound, level].
const events = [
  [dawn, 0, wind, 0.9],
  ...[4.6, 6.1, 6.9].map((at, index) => [dawn, at, bird, 0.4 + index * 0.1]),
  ...city.landings.map(([at, size]) => [city, at, setDown(size), 0.4 * size]),
  ...Array.from({ length: 32 }, (_, index) => [
    march,
    index / 4 + (index % 2 ? 0.02 : 0),
    hoof([520, 460, 500, 430][index % 4]),
    index % 4 ? 0.17 : 0.28,
  ]),
  [giant, 0.2, rumble, 1.7],
  [giant, 1, crumbs(14, 1.1, 300), 1],
  ...giant.volleys.map((at) => [giant, at, swish(0.5, 700, 1800), 0.5]),
  [giant, giant.blow - 0.8, swish(0.4, 200, 900), 0.7],
  [giant, giant.blow, blow, 0.55],
];

/** The left and the right channel. */
export function sound() {
  const ears = recipes.music('overture')();
  for (const [scene, at, signal, level] of events) {
    for (const ear of ears) mixIn(ear, signal, Math.max(0, (startOf(scene) + at) * beat), level);
  }
  return master(ears, -19);
}
