// What comes down on a squad of the enemy: arrows and stones.

import { randomNumbers } from '../../drawings/backgrounds/scenery.js';
import { hit } from '../../drawings/marks.js';
import { ember } from '../../drawings/palette.js';
import { during, several, slowDown, speedUp, through } from '../curves.js';
import { effects, glowOf } from '../effects.js';
import { flight } from '../figures/archer.js';
import { load } from '../figures/siege.js';
import { group, once, tile } from '../model.js';

/**
 * Things that come down all over a field, one after the other. Each needs a share of the time to fall and
 * another one to vanish; draw() gets how far it is with either.
 */
function raining({ count, field: [width, height], fall, vanish, seed }, draw) {
  const random = randomNumbers(seed * 7919);
  random(); // the first one hardly depends on the seed
  const spots = several(count, (share, index) => ({
    x: (random() - 0.5) * width,
    y: (share + random() / count - 0.5) * height,
    at: fall + (((index * 3) % count) / (count - 1)) * (1 - vanish - fall),
  }));
  return (time) => spots.map(({ x, y, at }) => {
    const isThere = time >= at - fall && time <= at + vanish;
    return isThere && group({ x, y }, draw(during(time, at - fall, at), during(time, at, at + vanish)));
  });
}

const slope = 58; // degrees

export function arrowRain(picture, soldier, scale) {
  const shots = flight(picture, soldier, scale);
  const count = soldier.tier === 1 ? 3 : 5;
  return once(26, raining({ count, field: [104, 56], fall: 0.26, vanish: 0.3, seed: 5 }, (fallen, age) => {
    const left = (1 - fallen) * 300;
    return tile(shots, -18 - left * 0.53, -28 - left * 0.85, {
      turn: slope + Math.sin(age * 25) * 5 * (1 - age), // they quiver where they stick
      size: 1.2,
      opacity: Math.min(1, fallen * 4, 4 - age * 4),
    });
  }));
}

export function stoneRain(picture, soldier, scale) {
  const stone = load(picture, soldier, scale);
  const impact = picture('hit', [-26, -26, 52, 54], hit());
  const { cloud } = effects(picture);
  const blaze = soldier.tier === 6 && glowOf(picture, 'blaze', ember[500]);

  const falling = (way) =>
    tile(stone, (way - 1) * 130, -12 + (way - 1) * 420, { turn: way * 300, size: 1.9 });
  const bursting = (age) => [
    blaze && tile(blaze, 0, -14, { size: 2 + age * 2, opacity: 1 - age }),
    tile(cloud, 0, -8 - age * 18, {
      size: through(age, [0, 0.5], [0.35, 1.25, slowDown], [1, 0.9]),
      opacity: 1 - during(age, 0.55, 1),
    }),
    age < 0.4 && tile(impact, 0, -18, { size: 1.8 - age * 4.5, turn: age * 90 }),
  ];

  return once(30, raining(
    { count: 3, field: [92, 44], fall: 0.3, vanish: 0.36, seed: 8 },
    (fallen, age) => (fallen < 1 ? falling(speedUp(fallen)) : bursting(age)),
  ));
}
