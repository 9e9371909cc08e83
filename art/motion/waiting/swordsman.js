// The knight who hops across the board while the game loads. The client places him by his upper left corner.

import { fade, owner, paper } from '../../drawings/palette.js';
import { tiers } from '../../drawings/soldiers/tiers.js';
import { rectangle } from '../../drawings/svg.js';
import { arc, during, several, slowDown, speedUp, through } from '../curves.js';
import { effects } from '../effects.js';
import { infantry } from '../figures/infantry.js';
import { group, loop, sheet, tile } from '../model.js';

const picture = sheet('animation/sword0', 'run');
const { puff } = effects(picture);
const { pose: knight } = infantry(picture, { tier: 5, team: owner.lord, ...tiers[5] }, 2.5, { hops: true });
const streak = picture('streak', [-12, -2, 24, 4], rectangle(-12, -2, 24, 4, fade(paper[50], 0.55), 2));

/** The ground passes by: in a round every streak moves on to the place of the next. */
const passingGround = (time) =>
  several(3, (share) => {
    const way = share + time / 3;
    return tile(streak, 180 - way * 170, 172 + way * 9, { wide: arc(way) * 1.5 });
  });

const dust = (age) =>
  [0.9, 0.6].map((size, index) =>
    tile(puff, 54 - index * 14 - age * 26, 158 - age * (6 + index * 8), {
      size: through(age, [0, 0], [0.2, size, slowDown], [1, 0]),
    }));

export const swordsman = () => ({
  normal: loop(34, (time) => [
    passingGround(time),
    dust(during(time, 0.02, 0.6)),
    group({ x: 96, y: 156 }, knight({
      rise: through(time, [0.1, 0], [0.5, 13, slowDown], [0.92, 0, speedUp]),
      stretch: through(time, [0, -0.05], [0.12, -0.07], [0.3, 0.03], [0.92, 0.02], [1, -0.05]),
      lean: through(time, [0, 3], [0.5, 10], [1, 3]),
      swing: through(time, [0, 24], [0.5, -8], [1, 24]),
    })),
  ]),
});
