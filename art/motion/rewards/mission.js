// A task is done, or a prize is won. The client closes both after 39 frames, so they are quick to the point.

import { iconKinds } from '../../drawings/icons.js';
import { brass, fade, ink, leaf } from '../../drawings/palette.js';
import { signs } from '../../drawings/signs.js';
import { area, line, place, verticalGradient } from '../../drawings/svg.js';
import { during, overshoot, slowDown, through } from '../curves.js';
import { burst, effects, thrown } from '../effects.js';
import { once, sheet, tile } from '../model.js';

const picture = sheet('animation/renwuwancheng0', 'done');
const { beams, chips, coin, glow, ripple, spark } = effects(picture);
const frames = 36;

const laurels = picture('laurels', [-82, -82, 164, 164], place(-77, -77, iconKinds.brass('laurels')(), 4.8));
const seal = picture('seal', [-50, -50, 100, 100], place(-48, -48, signs.yes(), 1.5));

const ribbon = picture('ribbon', [-200, -40, 400, 84], [
  area('M-190 -22H190L168 8L190 38H-190L-168 8Z', fade(ink[900], 0.28)),
  area('M-190 -28H190L168 2L190 32H-190L-168 2Z', verticalGradient(leaf[500], leaf[700]), leaf[700], 4),
  line('M-180 -18H180M-180 22H180', brass[300], 3),
]);

const confetti = thrown(chips, { count: 8, reach: 270, rise: 190, fall: 120, size: 1.9, seed: 2 });

/** The seal comes down like a stamp. */
export const taskDone = () => ({
  normal: once(frames, (time) => [
    tile(glow, 0, 0, { wide: 8, high: 4.4, opacity: through(time, [0, 0], [0.2, 0.9], [0.9, 0.8]) }),
    tile(beams, 0, 0, { turn: time * 26, size: through(time, [0, 0.2], [0.3, 1.35, slowDown]) }),
    confetti(during(time, 0.1, 1)),
    tile(ribbon, 0, 18, { wide: through(time, [0.12, 0], [0.42, 1, overshoot]) }),
    tile(laurels, 0, 0, { size: through(time, [0.16, 0], [0.42, 1, overshoot]) }),
    tile(seal, 0, through(time, [0, -34], [0.24, 0]), {
      size: through(time, [0, 2], [0.24, 0.9], [0.36, 1.08], [0.46, 1]),
      opacity: during(time, 0, 0.12),
    }),
  ]),
});

const coins = thrown([coin, ...chips], { count: 6, reach: 190, rise: 220, fall: 150, size: 1.7, seed: 5 });
const sparks = burst([spark], { count: 6, from: 70, to: 190, size: 2.2, turn: 18 });

/** Lies over the picture of the prize, and so leaves its middle free. */
export const prizeWon = () => ({
  normal: once(frames, (time) => [
    tile(beams, 0, 0, {
      turn: time * 30,
      size: through(time, [0, 0.3], [0.4, 1.7, slowDown]),
      opacity: through(time, [0, 0], [0.15, 0.7], [0.6, 0.5], [1, 0]),
    }),
    tile(ripple, 0, 0, { size: 1.4 + slowDown(time) * 4.6, opacity: 1 - time }),
    coins(time),
    sparks(during(time, 0.05, 0.95)),
  ]),
});
