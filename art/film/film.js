// The opening film: five scenes, each as long as its bars of the tune, and how one gives way to the next.

import { fade, ink } from '../drawings/palette.js';
import { during } from '../motion/curves.js';
import * as city from './scenes/city.js';
import * as dawn from './scenes/dawn.js';
import * as evening from './scenes/evening.js';
import * as giant from './scenes/giant.js';
import * as march from './scenes/march.js';
import { moved, overAll } from './stage.js';

/** The seconds of a beat, at the tempo of sound/tunes/overture.txt. */
export const beat = 60 / 136;

// Each scene, and for how many beats it dissolves into the next one; 0 is a cut.
let start = 0;
const scenes = [
  [dawn, 0], [city, 1.5], [march, 0], [giant, 0.6], [evening, 0],
].map(([{ beats, draw }, dissolve]) => {
  start += beats;
  return { draw, beats, dissolve, start: start - beats, end: start };
});

export const beats = start;
export const seconds = beats * beat;

/** When a scene begins, in beats. */
export const startOf = ({ draw }) => scenes.find((scene) => scene.draw === draw).start;

/** What the film shows at a beat. */
export function pictureAt(now) {
  const index = scenes.findIndex(({ end }) => now < end);
  const scene = scenes.at(index);
  const come = scene.dissolve > 0 ? during(now, scene.start, scene.start + scene.dissolve) : 1;
  const dark = Math.max(1 - during(now, 0, 1.2), during(now, beats - 0.9, beats - 0.1));
  return [
    come < 1 && scenes[index - 1].draw(now - scenes[index - 1].start),
    moved({ opacity: come }, scene.draw(now - scene.start)),
    dark > 0 && overAll(fade(ink[900], dark)),
  ];
}
