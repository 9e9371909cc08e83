// A giant of stone gets up behind the hills, and two armies that were no friends ride against him together.

import { randomNumbers } from '../../drawings/backgrounds/scenery.js';
import { pine } from '../../drawings/land.js';
import { brass, fade, ink, owner, paper } from '../../drawings/palette.js';
import { arms, soldier } from '../../drawings/soldiers/index.js';
import {
  area, circle, ellipse, line, place, radialGradient, recoloured, verticalGradient,
} from '../../drawings/svg.js';
import { giant as giantOf } from '../../drawings/world/boss.js';
import { during, slowDown, speedUp, through, wave } from '../../motion/curves.js';
import { along, range } from '../land.js';
import { glow, inLight } from '../light.js';
import { camera, moved, overAll } from '../stage.js';

export const beats = 8;

/** The beats on which arrows fly, and the one on which his club comes down. */
export const volleys = [3, 4, 5];
export const blow = 7;

const parts = giantOf('#8F8FA6');
const stone = (drawing) => inLight(drawing, '#C9A0A8', { windows: '#FFD98A' });
const [club, body, horns, head] = parts.map(stone);

/** The bright rim of something before the sun: its outline in one colour, a little larger. */
const edgeOf = (drawing, colour) => recoloured(drawing, () => colour);
const rim = edgeOf([body, horns, head], '#FFB27C');

const army = (team) =>
  Object.fromEntries(
    ['cavalry', 'infantry', 'archer'].map((arm) => [
      arm,
      inLight(soldier({ arm: arms[arm], tier: 5, team }), '#FFD2BC'),
    ]),
  );
const sides = [[1, army(owner.lord)], [-1, army(owner.ally)]];

// Rows of a side, from back to front: who, how far from the middle, and how far they ride.
const rows = [
  {
    y: 1010,
    size: 1.7,
    depth: 0.9,
    ride: 60,
    who: [['archer', 120], ['archer', 196], ['archer', 272], ['archer', 348], ['archer', 424]],
  },
  {
    y: 1088,
    size: 2.5,
    depth: 1,
    ride: 110,
    who: [['infantry', 170], ['infantry', 278], ['infantry', 386], ['infantry', 494]],
  },
  { y: 1208, size: 3.9, depth: 1.15, ride: 108, who: [['cavalry', 330], ['cavalry', 580]] },
];

const peaks = (x) => 600 - 110 * Math.abs(Math.sin(x / 140 + 0.9)) - 50 * Math.abs(Math.sin(x / 57));
const ridge = (x) =>
  742 + 46 * Math.cos((x - 360) / 120) * Math.exp(-(((x - 360) / 300) ** 2)) * -1 + 16 * Math.sin(x / 50);
const hill = (x) => 880 + 20 * Math.sin(x / 90);
const field = (x) => 980 + 12 * Math.sin(x / 120 + 1);
const onRidge = inLight(
  along(ridge, [pine()], { seed: 6, count: 34, least: 0.9, most: 1.5, sink: 10 }),
  '#8A6482',
);
const onHill = inLight(
  along(hill, [pine()], { seed: 7, count: 22, least: 1.4, most: 2.2, sink: 20 }),
  '#6F5274',
);

const random = randomNumbers(611);
const arrows = Array.from({ length: 60 }, (_, index) => ({
  from: [(index % 2 ? 40 : 680) + (random() - 0.5) * 260, 1010 + random() * 60],
  to: [360 + (random() - 0.5) * 210, 560 + random() * 170],
  at: volleys[Math.floor(index / 20)] + random() * 0.4,
}));
const rocks = Array.from({ length: 16 }, () => [
  360 + (random() - 0.5) * 480,
  0.4 + random(),
  random() * 1.6,
  60 + random() * 130,
]);

function arrow({ from, to, at }, now) {
  const way = during(now, at, at + 1.1);
  if (way <= 0 || way >= 1) return null;
  const point = (share) => [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share - 330 * share * (1 - share),
  ];
  const [[x, y], [backX, backY]] = [point(way), point(way - 0.02)];
  const long = Math.hypot(x - backX, y - backY) / 26;
  return [
    line(
      `M${x - ((x - backX) / long) * 3} ${y - ((y - backY) / long) * 3}L${x} ${y}`,
      fade(brass[200], 0.35),
      4,
    ),
    line(`M${x - (x - backX) / long} ${y - (y - backY) / long}L${x} ${y}`, paper[50], 2.6),
  ];
}

export function draw(now) {
  const time = now / beats;
  const quake =
    Math.max(0, 1 - during(now, 2, 3.4)) * 5 + (now > blow ? 16 * Math.exp(-(now - blow) * 4) : 0);
  const look = camera({
    x: wave(now * 5.3) * quake,
    y: wave(now * 6.7 + 0.2) * quake,
    zoom: 1 + time * 0.1,
    eye: [360, 720],
  });
  const up = through(now, [0, 420], [0.9, 300], [1.1, 290], [2, 120], [2.3, 110], [3.2, 0, slowDown]);
  const lift = through(now, [3.4, 0], [5.6, 1], [6.5, 1.08], [blow, 0.1, speedUp]); // of his club
  const swing = during(now, 6.5, blow) ** 2;
  const crouch = through(now, [6.2, 0], [6.55, -14], [blow, 30, speedUp], [8, 20]);
  const size = 5.1;
  const charging = ({ y, size: grown, ride, who }) =>
    sides.map(([side, figures]) =>
      who.map(([arm, from], index) => {
        const step = now * 1.5 + index * 0.37 + (side < 0 ? 0.5 : 0);
        const away = from - during(now, 1, 8) * ride;
        return moved(
          {
            x: 360 - side * away,
            y: y - Math.abs(Math.sin(step * Math.PI)) * 6 * grown + (index % 2) * 8,
            wide: grown * side,
            high: grown,
            turn: side * Math.cos(step * Math.PI) * 2,
          },
          figures[arm],
        );
      }),
    );

  return [
    overAll(
      verticalGradient('#2B2450', [0.2, '#5B3A6B'], [0.38, '#B4566A'], [0.52, '#F59E62'], [1, '#F59E62']),
    ),
    look(0.05, glow(360, 640, 520, '#FFD08A', 0.9), clouded(time)),
    look(0.15, range(peaks, verticalGradient('#7A4A74', '#D58172'), 800)),
    look(
      0.35,
      moved(
        { x: 360 + wave(now * 4) * quake * 0.5, y: 812 + up + crouch, size, turn: wave(now * 0.25) * 1.2 },
        [
          [[-0.9, -0.5], [0.9, -0.5], [0, -1]].map(([x, y]) => place(x, y, rim)),
          body,
          horns,
          head,
          line(
            `M24 -42Q${40 + lift * 6} ${-36 - lift * 8} ${34 + lift * 14} ${-26 - lift * 46}`,
            '#6A5870',
            17,
          ),
          moved(
            {
              x: 34 + lift * 14 - swing * 20,
              y: -26 - lift * 46,
              turn: lift * -24 - swing * 40,
              size: 1 + swing * 1.6,
            },
            moved({ x: -31, y: 26 }, club),
          ),
          circle(34 + lift * 14 - swing * 20, -26 - lift * 46, 11, '#7B6880'),
          now > 2.6 &&
            [-9, 9].map((x) => glow(x, -67, 9 + 2 * wave(now), '#FFC45E', 0.8 * during(now, 2.6, 3.2))),
        ],
      ),
      rocks.map(([x, weight, at, high]) => {
        const age = during(now, at, at + 1.5);
        return (
          age > 0 &&
          age < 1 &&
          moved(
            {
              x: x + (x - 360) * age * 0.4,
              y: 760 - high * 4 * age * (1 - age) + age * 60,
              turn: age * 300,
              size: weight,
            },
            area('M-12 4L-8 -9L4 -12L13 -2L7 10L-6 11Z', '#6E5474'),
          )
        );
      }),
    ),
    look(0.5, range(ridge, verticalGradient('#6E4668', '#4E355E'), 1100), onRidge),
    look(0.65, range(hill, verticalGradient('#4F3A62', '#3A2D54'), 1300), onHill),
    arrows.map((each) => arrow(each, now)),
    look(
      0.85,
      range(field, verticalGradient('#8A6A5E', [0.3, '#5A4460'], [1, '#2E2648']), 1500),
      ellipse(360, 1060, 420, 70, radialGradient({}, fade('#FFC98A', 0.5), fade('#FFC98A', 0))),
    ),
    rows.map((row) => look(row.depth, charging(row))),
    overAll(
      verticalGradient(
        fade(ink[900], 0.25),
        [0.3, fade(ink[900], 0)],
        [0.75, fade(ink[900], 0)],
        [1, fade(ink[900], 0.4)],
      ),
    ),
    now > blow && overAll(fade('#FFF6DC', Math.min(1, (now - blow) * 4))),
  ];
}

const clouded = (time) =>
  [
    [120, 330, 260, 30], [620, 250, 300, 36], [300, 160, 280, 26], [520, 420, 220, 20],
  ].map(([x, y, wide, high], index) =>
    ellipse(
      x + time * 40 * (index % 2 ? 1 : -1),
      y,
      wide,
      high,
      radialGradient({}, fade('#F7A77A', 0.55), [0.5, fade('#C9607A', 0.35)], [1, fade('#8A4A7A', 0)]),
    ),
  );
