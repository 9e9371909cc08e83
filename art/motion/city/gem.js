// The gem beside the button that sells gems. It only turns in the light now and then.

import { emoji } from '../../drawings/icons.js';
import { place } from '../../drawings/svg.js';
import { arc, during, wave } from '../curves.js';
import { effects } from '../effects.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/gem', 'gem');
const { spark } = effects(picture);
const stone = picture('stone', [-46, -46, 92, 92], place(-44, -44, emoji('gem-stone')(), 2.75));

const glint = (x, y, size, age) => tile(spark, x, y, { size: arc(age) * size, turn: age * 60 });

export const gem = () => ({
  normal: loop(84, (time) => [
    tile(stone, 0, 0, { turn: wave(time) * 3 }),
    glint(-24, -22, 2.1, during(time, 0.1, 0.45)),
    glint(20, -4, 1.4, during(time, 0.3, 0.65)),
  ]),
});
