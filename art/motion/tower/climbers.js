// The figures of the endless tower: who climbs it, who guards it, and what happens when they meet.
//
// They look to the left, and the client mirrors them.

import { board, brass, ink, owner } from '../../drawings/palette.js';
import { tiers } from '../../drawings/soldiers/tiers.js';
import { line } from '../../drawings/svg.js';
import { boss, hides } from '../../drawings/world/boss.js';
import { arc, polar, several, slowDown, speedUp, swell, through, wave } from '../curves.js';
import { effects } from '../effects.js';
import { infantry } from '../figures/infantry.js';
import { enlarged, partsOf } from '../figures/parts.js';
import { group, loop, sheet, tile } from '../model.js';

const picture = sheet('animation/other/pata_animation0', 'tower');
const { cloud, spark, star } = effects(picture);

const { pose: knight } = infantry(picture, { tier: 4, team: owner.lord, ...tiers[4] }, 1.6, { hops: true });

const walk = (time) => group({ y: 44, wide: -1 }, knight({
  rise: through(time, [0, 0], [0.45, 6, slowDown], [0.9, 0, speedUp], [1, 0]),
  lean: through(time, [0, 2], [0.45, 7], [1, 2]),
  swing: through(time, [0, 8], [0.45, -8], [1, 8]),
}));

function guard(name, hide, scale) {
  const { giant } = partsOf(boss({ hide }), 'ground', 'rock', 'smallRock', 'giant');
  const figure = enlarged(scale, picture)(name, [-48, -112, 112, 122], giant);
  return (time) =>
    tile(figure, 0, 52 * scale, { turn: wave(time) * 1.4, high: 1 + wave(time * 2) * 0.012 });
}

const club = picture('club', [-9, -46, 18, 50], [
  line('M0 0V-20', ink[900], 9),
  line('M0 -24V-36', ink[900], 17),
  line('M0 0V-20', board.darkWood, 5),
  line('M0 -24V-36', board.wood, 12),
]);

const blade = picture('blade', [-8, -46, 16, 52], [
  line('M0 0V-40', ink[900], 9),
  line('M0 0V-40', '#DDE3EC', 5),
  line('M-5 -8H5', brass[500], 4),
]);

const weapons = [[blade, -24], [club, 42], [blade, 138], [club, 236]];

/** A cloud of dust that now and then shows a weapon. */
const fight = (time) => [
  weapons.map(([weapon, direction], index) => {
    const turn = direction + wave(time + index / 4) * 22;
    return tile(weapon, ...polar(turn, 10 + swell(time * 2 + index / 4) * 22), { turn, size: 0.9 });
  }),
  tile(cloud, 4, 4, { wide: -0.86, high: 0.86 + wave(time * 2) * 0.08, turn: wave(time) * -14 }),
  tile(cloud, 0, 14, { wide: 0.9 + wave(time * 2) * 0.06, high: 0.74, turn: wave(time + 0.3) * 10 }),
  several(2, (share) => {
    const round = time * 2 + share;
    const age = round % 1;
    const direction = share * 180 - 40 + (Math.floor(round) % 2) * 80;
    return tile(share ? spark : star, ...polar(direction, 30 + slowDown(age) * 18), {
      size: arc(age) * (share ? 1.3 : 0.7),
      turn: age * 80,
    });
  }),
];

export const climbers = () => ({
  walk: loop(26, walk),
  attack: loop(30, fight),
  boss: loop(48, guard('guard', hides.moss, 0.8)),
  boss3: loop(48, guard('great_guard', hides.ember, 1.08)),
});
