// The title of the game: its letters drop in, and the crown comes down on them. The origin is the middle of
// their base line.

import {
  crown as crownDrawing, gameName, heights, letters, lettersAt, ornament as rules,
} from '../../drawings/game-name.js';
import { arc, bounce, during, overshoot, speedUp, through } from '../curves.js';
import { burst, effects } from '../effects.js';
import { group, loop, once, sheet, tile } from '../model.js';

const picture = sheet('animation/login/login0', 'login');
const { spark } = effects(picture);

const letterPictures = letters.map((each) => {
  const [width, height] = [each.width + 16, each.size * 0.75 + 16].map(Math.ceil);
  const frame = [-width / 2, 10 - height, width, height];
  return picture(`letter_${each.letter.toLowerCase()}`, frame, lettersAt([{ ...each, x: 0 }]));
});
const crown = picture('crown', [-44, -42, 88, 56], crownDrawing);
const ornament = picture('ornament', [-168, -16, 336, 32], rules);

const whole = picture('title', [-286, -136, 572, 178], gameName);

const sparks = burst([spark], { count: 6, from: 34, to: 90, size: 1.6, turn: 30 });

export const titleArrives = () => ({
  normal: once(66, (time) => [
    tile(ornament, 0, heights.ornament, { wide: through(time, [0.5, 0], [0.75, 1, overshoot]) }),
    letters.map(({ x }, index) => {
      const fall = during(time, index * 0.045, index * 0.045 + 0.36);
      return tile(letterPictures[index], x, -210 * (1 - bounce(fall)), { opacity: Math.min(1, fall * 6) });
    }),
    tile(crown, 0, heights.crown + through(time, [0.58, -120], [0.72, 4, speedUp], [0.82, 0]), {
      turn: through(time, [0.58, -24], [0.72, 0], [0.77, 5], [0.84, 0]),
      opacity: during(time, 0.58, 0.64),
    }),
    group({ y: heights.crown }, sparks(during(time, 0.7, 1))),
  ]),
});

const glint = (x, y, age) => tile(spark, x, y, { size: arc(age) * 1.5, turn: age * 50 });

export const titleStands = () => ({
  normal: loop(100, (time) => [
    tile(whole),
    glint(22, heights.crown - 20, during(time, 0.1, 0.26)),
    glint(-258, -88, during(time, 0.3, 0.46)),
    glint(258, -84, during(time, 0.44, 0.6)),
  ]),
});
