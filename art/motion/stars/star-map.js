// The stars of the star map, from locked to lit, and the stones that light them.
//
// The client fades the waiting star in by setting one opacity on all its tiles, for good. So that one moves
// without fading.

import { brass, fade, ink, paper } from '../../drawings/palette.js';
import { litStar as drawnStar, starOf, starStone as drawnStone } from '../../drawings/stars.js';
import { ring } from '../../drawings/svg.js';
import {
  arc, during, overshoot, polar, several, slowDown, speedUp, swell, through, wave,
} from '../curves.js';
import { burst, effects } from '../effects.js';
import { loop, once, sheet, still, tile } from '../model.js';

const picture = sheet('ui/star/animation/starAnimation0', 'sky');
const { glow, shine, spark, star } = effects(picture);

const frame = [-36, -36, 72, 72];
const silver = { light: paper[50], face: ink[200], rim: ink[600] };
const dull = { light: ink[200], face: ink[400], rim: ink[700] };

const lit = picture('lit', frame, drawnStar);
const waiting = picture('waiting', frame, starOf(silver, 20));
const locked = picture('locked', frame, starOf(dull, 18));
const orbit = picture('orbit', frame, ring(0, 0, 32, fade(brass[300], 0.8), 2.4));

export const lockedStar = () => ({ normal: still(tile(locked)) });

export const waitingStar = () => ({
  normal: loop(56, (time) => [
    tile(orbit, 0, 0, { size: 0.94 + swell(time) * 0.1 }),
    tile(waiting, 0, 0, { size: 1 + swell(time) * 0.1, turn: wave(time) * 4 }),
    several(2, (share) =>
      tile(spark, ...polar((time / 2 + share) * 360, 32), { size: 0.8 + swell(time) * 0.2 })),
  ]),
});

export const litStar = () => ({
  normal: loop(60, (time) => [
    tile(glow, 0, 0, { size: 1.35 + swell(time) * 0.15, opacity: 0.75 + swell(time) * 0.25 }),
    tile(lit, 0, 0, { size: 1 + swell(time) * 0.03 }),
  ]),
});

const sparks = burst([star, spark], { count: 6, from: 20, to: 112, size: 1.3, turn: 18 });

/** The waiting star draws together, and comes out lit. */
export const lightingUp = () => ({
  normal: once(50, (time) => [
    tile(shine, 0, 0, {
      size: through(time, [0, 0.2], [0.35, 1.05, slowDown]),
      turn: time * 50,
      opacity: through(time, [0.5, 1], [1, 0]),
    }),
    sparks(during(time, 0.2, 0.95)),
    tile(orbit, 0, 0, {
      size: 1 + slowDown(during(time, 0.15, 0.6)) * 2.4,
      opacity: 1 - during(time, 0.15, 0.6),
    }),
    time < 0.2
      ? tile(waiting, 0, 0, { size: through(time, [0, 1], [0.2, 0.5, speedUp]), turn: time * -200 })
      : tile(lit, 0, 0, {
        size: through(time, [0.2, 0.5], [0.45, 1.5, overshoot], [0.6, 1.4], [1, 1]),
        turn: through(time, [0.2, -144], [0.5, 0, slowDown]),
      }),
  ]),
});

const stone = picture('stone', [-24, -24, 48, 48], drawnStone);

export const starStone = () => ({
  normal: loop(84, (time) => {
    const age = during(time, 0.1, 0.4);
    return [
      tile(stone, 0, 0, { turn: wave(time) * 3 }),
      tile(spark, 11, -11, { size: arc(age) * 1.1, turn: age * 70 }),
    ];
  }),
});
