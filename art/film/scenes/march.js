// An army marches past under its banners, close enough to touch.

import { clouds } from '../../drawings/backgrounds/scenery.js';
import { bush, pine, tree, tuft } from '../../drawings/land.js';
import { board, brass, dim, fade, owner } from '../../drawings/palette.js';
import { arms, soldier } from '../../drawings/soldiers/index.js';
import { tiers } from '../../drawings/soldiers/tiers.js';
import {
  area, circle, ellipse, line, place, radialGradient, rectangle, verticalGradient,
} from '../../drawings/svg.js';
import { city, citySizes } from '../../drawings/world/city.js';
import { through } from '../../motion/curves.js';
import { cloth } from '../cloth.js';
import { along, peaks, range } from '../land.js';
import { glow, inLight } from '../light.js';
import { camera, moved, overAll } from '../stage.js';

export const beats = 8;

const pieceOf = ([[shadow, ...base], ...rest]) => ({ shadow, body: [base, rest] });
const piece = (arm, tier) => pieceOf(soldier({ arm: arms[arm], tier, team: owner.lord }));
const general = pieceOf(
  arms.cavalry({ tier: 6, team: owner.lord, ...tiers[6], trim: brass[700], metal: '#F3C766' }),
);
const rider = piece('cavalry', 5);
const archer = piece('archer', 5);

/** A piece that hops along on the beat, as a hand moves it over the board. */
function marching({ shadow, body }, { x, y, size, step, reach = 7, carries }) {
  const hop = Math.abs(Math.sin(step * Math.PI));
  const lean = Math.cos(step * Math.PI) * Math.sign(Math.sin(step * Math.PI)) * 2.6;
  return moved({ x, y, size }, [
    moved({ size: 1 - hop * 0.08 }, shadow),
    moved({ y: -hop * reach, turn: lean }, [carries, body]),
  ]);
}

const emblem = [
  area('M-14 -9L-37 -28L-30 7H30L37 -28L14 -9L0 -34Z', brass[300]),
  area('M0 -34L14 -9L37 -28L30 7H0Z', brass[500]),
  rectangle(-30, 11, 60, 5, brass[500], 2),
].map((part) => place(0, 4, part, 0.42));
const standard = (height, time, colour, { width = 74, high = 46 } = {}) => [
  line(`M0 0V${-height}`, dim(board.darkWood, 0.1), 3.4),
  line(`M-1 0V${-height}`, board.wood, 1.2),
  moved(
    { x: 1, y: 4 - height },
    cloth({ width, height: high, colour, time, forked: true, emblem, depth: 0.13 }),
  ),
  circle(0, -height, 3.6, brass[500]),
  circle(-0.8, -height - 0.8, 1.4, brass[200]),
];

const far = (x) => 640 + 34 * Math.sin(x / 130) + 18 * Math.sin(x / 47);
const near = (x) => 742 + 22 * Math.sin(x / 160 + 2);
const mountains = peaks([
  [-260, 560], [-150, 470], [-60, 560], [30, 450], [84, 500], [140, 440], [250, 580], [330, 520], [380, 548],
  [470, 430], [560, 540], [620, 500], [730, 590], [840, 470], [980, 580],
]);
const snow = area(
  'M140 440L104 472L122 480L140 468L158 486L172 480ZM470 430L430 472L452 482L470 464L490 484L510 476Z',
  '#F7F6F2',
);
const farTrees = along(far, [pine(), tree()], { seed: 2, count: 40, least: 0.5, most: 0.9 });
const nearTrees = along(near, [pine(), tree(), bush()], { seed: 9, count: 26, least: 1, most: 1.7, sink: 14 });
const grass = along((x) => 1170 + 8 * Math.sin(x / 30), [tuft], {
  seed: 21,
  count: 46,
  least: 3,
  most: 5,
  sink: 60,
  from: -200,
  to: 1700,
});
const home = inLight(place(560, 640, city({ owner: owner.lord, size: citySizes[3] }), 1), '#FFE9C8', {
  air: '#F2D8B4',
  haze: 0.35,
});

export function draw(now) {
  const time = now / beats;
  const look = camera({
    x: through(time, [0, 0], [1, 260, (share) => share]),
    zoom: 1.02 + time * 0.05,
    eye: [360, 900],
  });
  const row = (people, { y, size, speed, start }) =>
    people.map(([who, x, options = {}], index) =>
      marching(who, {
        x: start + x + now * speed,
        y: y + (options.down ?? 0),
        size: size * (options.grown ?? 1),
        step: now + index * 0.31,
        ...options,
        carries:
          options.banner &&
          moved(
            { x: options.at ?? -10, y: -10 },
            standard(options.banner, now * 0.42 + index * 0.3, options.colour ?? owner.lord),
          ),
      }),
    );

  return [
    overAll(verticalGradient('#5B9AD0', [0.25, '#9CCBE0'], [0.5, '#FBE3B4'], [1, '#FBE3B4'])),
    look(
      0.05,
      glow(560, 470, 420, '#FFF1C4', 0.9),
      moved(
        { x: -time * 30 },
        clouds([[120, 190, 1.7, 0.8], [520, 110, 1.3, 0.65], [700, 300, 1.8, 0.8], [330, 330, 1, 0.6]]),
      ),
    ),
    look(0.12, range(mountains, verticalGradient('#A3BFDC', '#E9DFC4'), 720), snow),
    look(
      0.25,
      range(far, verticalGradient('#A9CC94', '#C9DDA0'), 860),
      inLight(farTrees, '#FFF4DC', { air: '#DCE6C0', haze: 0.4 }),
      home,
    ),
    look(0.45, range(near, verticalGradient('#B5D585', [0.3, '#8FBE69'], [1, '#6FA45C']), 1600), nearTrees),
    look(
      0.8,
      row(
        [
          [archer, 0], [archer, 92, { banner: 118 }], [archer, 184], [archer, 276],
          [archer, 368, { banner: 118 }], [archer, 460], [archer, 552],
        ],
        { y: 900, size: 2.5, speed: 44, start: -300 },
      ),
    ),
    look(
      1,
      ellipse(
        360,
        1190,
        800,
        190,
        radialGradient({}, [0, fade(board.sand, 0.9)], [0.8, fade(board.sand, 0.5)], [1, fade(board.sand, 0)]),
      ),
    ),
    look(
      1,
      row(
        [
          [rider, -620, { banner: 150 }],
          [rider, -320],
          [general, 0, { grown: 1.3, down: 24, banner: 158, at: -16 }],
          [rider, 360],
          [rider, 640, { banner: 150 }],
        ],
        { y: 1130, size: 4.3, speed: 76, start: -60 },
      ),
    ),
    look(1.6, inLight(grass, '#9DBB8E')),
  ];
}
