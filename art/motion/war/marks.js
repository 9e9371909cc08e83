// Short marks of the battle: the smoke in which troops appear, the star of a blow, and the flash on an attribute
// that won.

import { arc, during, overshoot, polar, several, slowDown, speedUp, through } from '../curves.js';
import { hit } from '../../drawings/marks.js';
import { burst, effects } from '../effects.js';
import { once, sheet, tile } from '../model.js';

/** A cloud that swells up and comes apart. */
const cloud = (puff) => (time) =>
  several(6, (share, index) => {
    const late = (index % 3) * 0.06;
    const age = during(time, late, 0.82 + late);
    const [x, y] = polar(share * 360 + 20, 12 + slowDown(age) * (index % 2 ? 50 : 36));
    return tile(puff, x * 1.1, 26 + y * 0.75 - age * 18, {
      size: through(age, [0, 0.6], [0.35, index % 2 ? 2.6 : 3.2, slowDown], [1, 0, speedUp]),
    });
  });

export function appearance() {
  const { puff, spark } = effects(sheet('animation/war/frog0', 'smoke'));
  const smoke = cloud(puff);
  return {
    normal: once(27, (time) => [
      smoke(time),
      several(3, (share) => {
        const age = during(time, 0.2 + share * 0.2, 0.6 + share * 0.2);
        return tile(spark, ...polar(share * 360 - 60, 56), { size: arc(age) * 1.2 });
      }),
    ]),
  };
}

export function blow() {
  const star = sheet('animation/war/frog0', 'smoke')('hit', [-26, -26, 52, 54], hit());
  return {
    normal: once(12, (time) => tile(star, 0, 0, {
      size: through(time, [0, 0.6], [0.35, 1.5, overshoot], [0.6, 1.4], [0.95, 0]),
      turn: time * 30,
    })),
  };
}

export function duelStar() {
  const { glow, spark, star } = effects(sheet('animation/war/stareffect0', 'flash'));
  const sparks = burst([spark], { count: 5, from: 14, to: 48, size: 1.1, turn: 36 });
  return {
    normal: once(24, (time) => [
      tile(glow, 0, 0, {
        size: through(time, [0, 0.4], [0.4, 1.5, slowDown]),
        opacity: 1 - during(time, 0.35, 1),
      }),
      sparks(during(time, 0.1, 0.9)),
      tile(star, 0, 0, {
        size: through(time, [0, 0.2], [0.38, 1.35, overshoot], [0.62, 1.2], [1, 0, speedUp]),
        turn: through(time, [0, -70], [0.42, 0, slowDown], [0.62, 0], [1, 70, speedUp]),
      }),
    ]),
  };
}
