// The buildings of the inner city: a still picture each, with smoke and flags that move.
//
// The client dims a building by setting one opacity on all its tiles, for good. So nothing here fades:
// smoke comes and goes by its size.

import { owner } from '../../drawings/palette.js';
import { scaled } from '../../drawings/svg.js';
import { recipes } from '../../recipes.js';
import { arc, several } from '../curves.js';
import { effects } from '../effects.js';
import { takeFlags, waving } from '../flags.js';
import { group, loop, sheet, still, tile } from '../model.js';

const picture = sheet('animation/scene/cityScene', 'city');
const { smoke } = effects(picture);

// The tops of chimneys, seen from the middle of the ground.
const chimneys = { gold_factory: [2, -110], forge: [-4, -110] };

// The client stops this one at its first frame.
const held = 'challenge_tower';

/** Each puff rises for three rounds of the loop, so three are in the air and the loop stays short. */
const rising = ([x, y]) => (time) =>
  several(3, (share, index) => {
    const age = (time + index) / 3;
    return tile(smoke, x + age * age * 20, y - age * 56, { size: arc(age) * (0.5 + age * 0.6) });
  });

export function building({ site: { drawing, space: [, , width, height], scale, front } }) {
  const { frame, draw } = recipes.building[drawing];
  const { rest, flags } = takeFlags(draw({ owner: owner.lord }));
  const house = picture(drawing, frame.map((edge) => Math.round(edge * scale)), scaled(scale, rest));
  const moving = flags.map((flag) => waving(picture, flag));
  if (chimneys[drawing]) moving.push(rising(chimneys[drawing]));

  const show = (time) => group({ x: width / 2, y: height - front * scale }, [
    tile(house),
    group({ size: scale }, moving.map((part) => part(time))),
  ]);
  return { normal: drawing === held || moving.length === 0 ? still(show(0)) : loop(48, show) };
}
