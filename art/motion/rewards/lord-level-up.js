// The lord has gained a level, in three stages: sparks gather into a star, a banner opens under the words,
// and both stay until the player closes them.

import { iconKinds } from '../../drawings/icons.js';
import { brass, fade, ink, paper } from '../../drawings/palette.js';
import { starOf } from '../../drawings/stars.js';
import { area, line, place, verticalGradient } from '../../drawings/svg.js';
import {
  arc, during, overshoot, polar, several, slowDown, speedUp, swell, through, wave,
} from '../curves.js';
import { burst, effects, thrown } from '../effects.js';
import { group, loop, once, sheet, tile } from '../model.js';

const picture = sheet('animation/levelUpPanel0', 'level');
const { chips, glow, ripple, shine, spark } = effects(picture);

const gold = { light: paper[50], face: brass[300], rim: brass[700] };
const star = picture('star', [-62, -62, 124, 124], starOf(gold, 42));
const laurels = picture('laurels', [-92, -92, 184, 184], place(-86, -86, iconKinds.brass('laurels')(), 5.4));

const banner = picture('banner', [-312, -96, 624, 200], [
  area('M-304 -84H304L282 0L304 84H-304L-282 0Z', fade(ink[900], 0.3)),
  area('M-304 -90H304L282 -6L304 78H-304L-282 -6Z', verticalGradient(ink[600], ink[800]), ink[900], 4),
  line('M-290 -78H290M-290 66H290', brass[500], 3),
]);

const shining = ({ y, turn, size = 1 }) => tile(shine, 0, y, { turn, size: 2.9 * size });

const gathering = (time) =>
  several(6, (share, index) => {
    const age = during(time, (index % 4) * 0.04, 0.3 + (index % 4) * 0.02);
    const [x, y] = polar(share * 360 + age * 110, 250 * (1 - speedUp(age)));
    return age < 1 && tile(spark, x, y, { size: (0.4 + age) * 1.7, opacity: Math.min(1, age * 4) });
  });

const sparks = burst([spark], { count: 6, from: 40, to: 260, size: 2.2, turn: 30 });
const confetti = thrown(chips, { count: 7, reach: 270, rise: 330, fall: 240, size: 2.2, seed: 6 });

const birth = 0.32;

export const starAppears = () => ({
  normal: once(54, (time) => {
    const age = during(time, birth, 1);
    if (age === 0) return [tile(glow, 0, 0, { size: 1 + time * 5, opacity: time * 2.4 }), gathering(time)];
    return [
      shining({ y: 0, turn: (time - 1) * 24, size: through(age, [0, 0.1], [0.35, 1, slowDown]) }),
      gathering(time),
      tile(ripple, 0, 0, { size: 1 + slowDown(age) * 9, opacity: Math.max(0, 1 - age * 2.2) }),
      confetti(age),
      sparks(during(age, 0, 0.8)),
      tile(star, 0, 0, {
        size: through(age, [0, 0.2], [0.22, 1.55, overshoot], [0.55, 1.5]),
        turn: through(age, [0, -140], [0.28, 0, slowDown]),
      }),
    ];
  }),
});

// Where the star stands at the end, above the banner.
const summit = -196;

const emblem = ({ y, size, wreath = 1 }) =>
  group({ y, size }, tile(laurels, 0, 4, { size: wreath }), tile(star));

const drifting = (time) =>
  several(3, (share, index) => {
    const age = (time + 1 + share) % 1;
    const x = (index - 1) * 190 + wave(age) * 8;
    return tile(spark, x, 120 - age * 330, { size: arc(age) * 1.4, turn: age * 90 });
  });

export const bannerOpens = () => ({
  normal: once(36, (time) => {
    const y = through(time, [0, 0], [0.6, summit]);
    return [
      shining({ y, turn: time * 14 }),
      group({ opacity: during(time, 0.6, 1) }, drifting((time - 1) / 2)),
      tile(banner, 0, 0, {
        wide: through(time, [0.25, 0], [0.75, 1, overshoot]),
        high: through(time, [0.25, 0.5], [0.6, 1]),
      }),
      emblem({
        y,
        size: through(time, [0, 1.5], [0.6, 1]),
        wreath: through(time, [0.5, 0], [0.85, 1, overshoot]),
      }),
    ];
  }),
});

export const levelStands = () => ({
  normal: loop(60, (time) => [
    shining({ y: summit, turn: 14 + time * 30 }),
    drifting(time),
    tile(banner),
    emblem({ y: summit, size: 1 + swell(time) * 0.025 }),
  ]),
});
