// A building has gained a level: light runs over the ground, chips fly, and the arrow of growth rises.

import { signs } from '../../drawings/signs.js';
import { place } from '../../drawings/svg.js';
import { arc, during, overshoot, polar, several, slowDown, speedUp, through } from '../curves.js';
import { effects, thrown } from '../effects.js';
import { once, sheet, tile } from '../model.js';

const picture = sheet('animation/scene/cityScene', 'city');
const { chips, ripple, shine, spark } = effects(picture);
const badge = picture('grown', [-34, -34, 68, 68], place(-32, -32, signs.can_grow()));

const confetti = thrown(chips, { count: 6, reach: 118, rise: 108, fall: 30, size: 1.5, seed: 1 });

const light = (time) => tile(shine, 0, -10, {
  turn: time * 40,
  size: through(time, [0, 0.4], [0.25, 1.1, slowDown]),
  opacity: through(time, [0, 0], [0.15, 0.95], [0.6, 0.75], [0.95, 0]),
});

/** A ring that runs over the ground, seen from the side. */
function groundWave(time) {
  const age = during(time, 0, 0.45);
  const size = 0.6 + age * 3.2;
  return tile(ripple, 0, 52, { wide: size, high: size / 2, opacity: 1 - age });
}

const sparks = (time) =>
  several(4, (share) => {
    const age = during(time, 0.3 + share * 0.25, 0.62 + share * 0.25);
    return tile(spark, ...polar(share * 720 + 40, 74), { size: arc(age) * 1.4 });
  });

export const levelUp = () => ({
  normal: once(48, (time) => [
    light(time),
    groundWave(time),
    confetti(during(time, 0.08, 1)),
    tile(badge, 0, through(time, [0.1, 46], [0.4, -20, overshoot], [0.75, -24], [1, -58, speedUp]), {
      size: through(time, [0.1, 0], [0.38, 1.05, overshoot]),
      opacity: 1 - during(time, 0.8, 1),
    }),
    sparks(time),
  ]),
});
