// What sounds.txt may name. A recipe reads its words and gives a function that makes the channels of the
// sound: one, or two for the left and the right ear.

import { existsSync, readFileSync } from 'node:fs';
import * as battle from './effects/battle.js';
import * as city from './effects/city.js';
import * as windows from './effects/windows.js';
import { readTune } from './notation/tune.js';
import { performance } from './performance.js';
import { echoes } from './synthesis/room.js';
import { loudest, mixIn, rate, silence } from './synthesis/signal.js';
import { explained, pick } from '../words.js';

/** A sound in a small room, until nobody hears it any more. */
function indoors(sound) {
  const signal = silence(sound.length / rate + 0.2);
  mixIn(signal, sound);
  for (const echo of echoes(signal, 0.35)) mixIn(signal, echo, 0, 0.12);
  const least = loudest(signal) / 300;
  return signal.subarray(0, signal.findLastIndex((sample) => Math.abs(sample) > least) + 1);
}

/** Windows are right before the player; everything else happens in a room. */
function effect(name) {
  const make = pick({ ...windows, ...city, ...battle }, name);
  return () => [Object.hasOwn(windows, name) ? make() : indoors(make())];
}

function readTuneFile(name, order) {
  const file = new URL(`tunes/${name}.txt`, import.meta.url);
  if (!existsSync(file)) throw new Error(`there is no tunes/${name}.txt`);
  return explained(`tunes/${name}.txt`, () => readTune(readFileSync(file, 'utf8'), order));
}

/** A tune from its beginning to its end. */
function music(name) {
  const tune = readTuneFile(name);
  return () => performance(tune, 1.3);
}

/** One section of a tune, in a smaller room. */
function call(name, section = '(nothing)') {
  const tune = readTuneFile(name, [section]);
  return () => performance(tune, 0.7);
}

export const recipes = { effect, music, call };
