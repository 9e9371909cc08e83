// The light behind the card of a general of the best kind. The card hides the middle of it.

import { brass, ember } from '../../drawings/palette.js';
import { arc, polar, several, swell } from '../curves.js';
import { beamsOf, effects } from '../effects.js';
import { loop, sheet, tile } from '../model.js';

const picture = sheet('animation/effect/effect0', 'general');
const { spark } = effects(picture);
const front = beamsOf(picture, 'front_beams', brass[200]);
const back = beamsOf(picture, 'back_beams', ember[300], { count: 8, middle: ember[300] });

const sparks = (time) =>
  several(4, (share) => {
    const age = (time + share * 2.25) % 1;
    const [x, y] = polar(share * 360 + 24, 1 + age * 0.18);
    return tile(spark, x * 268, y * 330, { size: arc(age) * 1.9, turn: age * 60 });
  });

// Within a round each wheel turns by the angle between two of its beams.
export const generalLight = () => ({
  normal: loop(54, (time) => [
    tile(back, 0, 0, { turn: time * -45, size: 4.4 + swell(time) * 0.1 }),
    tile(front, 0, 0, { turn: time * 30, size: 4.2 }),
    sparks(time),
  ]),
});
