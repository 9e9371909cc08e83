// The sounds of the game, as sounds.txt tells them: path, loudness, recipe and its words.

import { readFileSync } from 'node:fs';
import { writers } from './files.js';
import { recipes } from './recipes.js';
import { master } from './synthesis/mastering.js';
import { pick } from '../words.js';

function readSound(line) {
  const [path, loudness, recipe = '(nothing)', ...words] = line.split(/\s+/);
  const [, format] = path.match(/^[\w-]+(?:\/[\w-]+)*\.(\w+)$/) ?? [];
  if (!Object.hasOwn(writers, format)) throw new Error(`"${path}" is not the path of a .wav or .mp3 file`);
  if (!(loudness < 0)) throw new Error(`"${loudness}" is no loudness like -20`);
  const make = pick(recipes, recipe)(...words);
  const channels = () => master(make(), Number(loudness));
  return { path, recipe: [recipe, ...words], channels, write: (file) => writers[format](file, channels()) };
}

/** All sounds by their paths, or an error that tells every faulty line. */
export function readSounds(text = readFileSync(new URL('sounds.txt', import.meta.url), 'utf8')) {
  const sounds = new Map();
  const faults = [];
  text.split('\n').forEach((line, index) => {
    const words = line.replace(/#.*/, '').trim();
    if (!words) return;
    try {
      const sound = readSound(words);
      if (sounds.has(sound.path)) throw new Error(`${sound.path} stands on an earlier line already`);
      sounds.set(sound.path, sound);
    } catch (error) {
      faults.push(`sounds.txt, line ${index + 1}: ${error.message}`);
    }
  });
  if (faults.length > 0) throw new Error(faults.join('\n'));
  return sounds;
}
