// The treasure dig: the chest lands, shakes and opens, and light stands over the gold until the player has
// seen his prize. Good equipment keeps a glow behind its picture.

import * as chest from '../../drawings/chest.js';
import { brass, ember, fade, plum } from '../../drawings/palette.js';
import { area, verticalGradient } from '../../drawings/svg.js';
import { arc, during, overshoot, several, slowDown, speedUp, swell, through, wave } from '../curves.js';
import { beamsOf, burst, effects, thrown } from '../effects.js';
import { enlarged } from '../figures/parts.js';
import { group, loop, once, sheet, tile } from '../model.js';

const picture = sheet('animation/findFortune/ani0', 'dig');
const { chips, coin, glow, puff, shade, shine, spark } = effects(picture);

const scale = 1.25;
const hinge = chest.hinge * scale;
const brim = chest.brim * scale;
const draw = enlarged(scale, picture);
const box = draw('chest', [-126, -132, 252, 134], chest.box);
const lid = draw('lid', [-126, -82, 252, 88], chest.lid);
const open = draw('chest_open', [-126, -222, 252, 224], chest.open);
const lock = draw('lock', [-30, -34, 60, 72], chest.lock);
const shaft = picture('shaft', [-180, -230, 360, 234], area(
  'M-130 0L-180 -230H180L130 0Z',
  verticalGradient([0, fade(brass[200], 0)], [0.7, fade(brass[200], 0.42)], [1, fade(brass[200], 0.2)]),
));

const onGround = (...tiles) => group({ y: 130 }, tiles);

const opening = 0.5; // when it springs open

const closed = (time) => [
  tile(glow, 0, brim, { wide: 6, high: 1.6, opacity: through(time, [0.24, 0], [0.45, 0.9]) }),
  tile(box),
  tile(lid, 0, through(time, [0.45, brim], [opening, hinge]), {
    high: through(time, [0.45, 1], [opening, 0.08, speedUp]),
  }),
];

const opened = ({ turn, light = 1, high = 1, flicker = 0 }) => [
  tile(shine, 0, hinge, { turn, size: 2.6 * light }),
  tile(open, 0, 0, { high }),
  tile(shaft, 0, brim, { high: light * (1 + flicker * 0.06), opacity: (0.75 + flicker * 0.25) * light }),
];

const springingOpen = (time) => opened({
  turn: (time - 1) * 28,
  light: through(time, [opening, 0.2], [0.68, 1.1, slowDown], [1, 1]),
  high: through(time, [opening, 0.72], [0.62, 1, overshoot]),
});

const fallingLock = (time) =>
  tile(lock, 0, through(time, [0.42, brim], [opening, brim - 40, slowDown], [0.76, 70, speedUp]), {
    turn: through(time, [0.42, 0], [0.76, 80]),
    opacity: 1 - during(time, 0.64, 0.76),
  });

const dust = (age) =>
  [-1, 1].map((side) => several(2, (share, index) => {
    const x = side * (124 + slowDown(age) * (34 + index * 46));
    return tile(puff, x, -8 - age * index * 16, {
      size: through(age, [0, 0], [0.1, 1], [0.4, 2.5 - share, slowDown], [1, 0, speedUp]),
    });
  }));

const spoils = thrown(
  [coin, coin, ...chips],
  { count: 7, reach: 250, rise: 300, fall: 130, size: 1.8, seed: 9 },
);

const rising = (time) =>
  [-92, 74, -14].map((x, index) => {
    const age = (time + 1 + index / 3) % 1;
    return tile(spark, x + wave(age) * 6, brim - 30 - age * 210, { size: arc(age) * 1.5, turn: age * 60 });
  });

export const chestOpens = () => ({
  normal: once(72, (time) => {
    const shaking = time > 0.2 && time < 0.46 ? wave(time * 27) : 0;
    const squash = through(time, [0.09, 0], [0.13, 0.14], [0.2, 0]);
    const fall = {
      y: through(time, [0, -420], [0.1, 0, speedUp]),
      turn: shaking * through(time, [0.2, 1], [0.45, 4]),
      wide: 1 + squash / 2,
      high: 1 - squash,
      opacity: during(time, 0, 0.05),
    };
    return onGround(
      tile(shade, 0, 0, { size: 5.4 * through(time, [0, 0.4], [0.1, 1, speedUp]) }),
      dust(during(time, 0.1, 0.34)),
      group(fall, time < opening ? closed(time) : springingOpen(time), fallingLock(time)),
      group({ y: hinge }, spoils(during(time, opening, 1))),
      group({ opacity: during(time, 0.8, 1) }, rising(time - 1)),
    );
  }),
});

export const chestShines = () => ({
  normal: loop(54, (time) => onGround(
    tile(shade, 0, 0, { size: 5.4 }),
    opened({ turn: time * 30, flicker: swell(time) }),
    rising(time),
  )),
});

const flash = burst([spark], { count: 6, from: 26, to: 70, size: 1.2 });

/** Plays before either of the two glows. */
export const equipmentFlash = () => ({
  normal: once(28, (time) => [
    tile(shine, 0, 0, {
      turn: time * 30,
      size: through(time, [0, 0.2], [0.4, 0.66, slowDown]),
      opacity: 1 - during(time, 0.4, 1),
    }),
    flash(time),
  ]),
});

function equipmentGlow(name, { 300: pale, 500: strong }) {
  const rays = beamsOf(picture, `glow_${name}`, pale, { count: 8, middle: strong });
  return () => ({
    normal: loop(72, (time) => tile(rays, 0, 0, { turn: time * 45, size: 0.64 + swell(time) * 0.03 })),
  });
}

export const orangeGlow = equipmentGlow('orange', ember);
export const purpleGlow = equipmentGlow('purple', plum);
