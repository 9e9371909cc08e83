// A farm by the river, and a city that springs up round it, piece by piece.

import { fromBackToFront, randomNumbers, road, river, standing } from '../../drawings/backgrounds/scenery.js';
import { academy } from '../../drawings/buildings/academy.js';
import { allianceHall } from '../../drawings/buildings/alliance-hall.js';
import { castle } from '../../drawings/buildings/castle.js';
import { challengeTower } from '../../drawings/buildings/challenge-tower.js';
import { footBarracks } from '../../drawings/buildings/foot-barracks.js';
import { forge } from '../../drawings/buildings/forge.js';
import { horseBarracks } from '../../drawings/buildings/horse-barracks.js';
import { tavern } from '../../drawings/buildings/tavern.js';
import { cottage, cottageRoofs } from '../../drawings/houses.js';
import { bush, field, mountain, pine, tree } from '../../drawings/land.js';
import { board, fade, ink, owner, paper } from '../../drawings/palette.js';
import { farm } from '../../drawings/plots/farm.js';
import { boat, sheep, someone } from '../../drawings/town.js';
import {
  circle, ellipse, line, place, radialGradient, rectangle, verticalGradient,
} from '../../drawings/svg.js';
import { groundOf } from '../../drawings/world/terrain.js';
import { during, slowDown, through, wave } from '../../motion/curves.js';
import { waving } from '../cloth.js';
import { inLight } from '../light.js';
import { camera, moved, overAll } from '../stage.js';

export const beats = 12;

const onBoard = ([x, y]) => [x - y, (x + y) / 2];

const small = (roof, ridge) => [
  cottage([-17, -13], ridge === 'x' ? [34, 26] : [26, 34], { ridge, colour: cottageRoofs[roof] }),
];

// What comes when, and where on the board: x to the lower right, y to the lower left.
const pieces = [
  [-1, [120, 120], (time) => farm({ turn: time * 130 })],
  [1, [206, 76], small(0, 'x')],
  [2, [76, 206], small(1, 'y')],
  [2.5, [214, 28], small(3, 'y')],
  [3, [26, 216], small(4, 'x')],
  [3.5, [128, 36], tavern()],
  [4, [36, 128], forge()],
  [4.5, [-52, 132], footBarracks()],
  [5, [132, -52], horseBarracks()],
  [5.5, [-150, 52], academy()],
  [6, [52, -150], allianceHall()],
  [6.5, [-186, -186], challengeTower(), 1.2],
  [7, [-150, -26], small(1, 'x')],
  [7.25, [-26, -150], small(2, 'y')],
  [7.5, [-196, -32], small(0, 'y')],
  [7.75, [-32, -196], small(3, 'x')],
  [8, [-34, -34], castle({ owner: owner.lord }), 1.34],
]
  .map(([beat, spot, drawing, size = 1]) => {
    const [x, y] = onBoard(spot);
    return { beat, x, y, size, draw: typeof drawing === 'function' ? drawing : waving(drawing) };
  })
  .sort((first, second) => first.y - second.y);

const course = [[-420, 210], [-250, 214], [-130, 262], [20, 300], [150, 296], [290, 330], [460, 330]];
const waterAt = (x) => {
  const after = Math.max(
    1,
    course.findIndex(([place]) => place > x),
  );
  const [[fromX, fromY], [toX, toY]] = [course[after - 1], course[after]];
  return fromY + ((toY - fromY) * (x - fromX)) / (toX - fromX);
};

const streets = road(
  'M0 168L-168 84L0 0L168 84ZM-168 84L-290 22M168 84L290 22M0 168V258M0 -110L-140 -40M0 -110L140 -40',
  15,
);

const inTown = (x, y) => Math.abs(x) / 330 + Math.abs(y - 10) / 236 < 1;
function woods() {
  const random = randomNumbers(4242);
  const plants = [pine(), pine('#6C9A58'), tree(), pine()];
  const spots = [];
  for (let row = -560; row < 620; row += 25) {
    for (let column = -330; column < 330; column += 44) {
      const [x, y, chance] = [column + random() * 40, row + random() * 20, random()];
      const wet = Math.abs(y - waterAt(x)) < 62;
      const cleared = y > -60 && y < 470 && chance < 0.8;
      if (inTown(x, y) || wet || y < -330 || cleared) continue;
      spots.push(standing(plants[Math.floor(chance * 4)], [[x, y, 0.85 + random() * 0.5]]));
    }
  }
  return spots.flat();
}
const ground = [groundOf([-420, -640, 840, 1300]), river(course, 74)];
const beyond = [
  rectangle(-420, -860, 840, 201, '#9CCBE0'),
  rectangle(
    -420,
    -660,
    840,
    400,
    verticalGradient([0, '#9CCBE0'], [0.42, '#FBE9C2'], [0.78, '#D3E2B0'], [1, fade('#C3DB9B', 0)]),
  ),
  inLight(
    fromBackToFront(
      standing(mountain('#B4C6DE', { snow: true }), [
        [-230, -350, 1.9], [-120, -366, 2.3], [10, -360, 1.7], [120, -372, 2.5], [250, -354, 2],
      ]),
      standing(mountain('#A9C4B4'), [
        [-290, -322, 1.5], [-50, -326, 1.3], [70, -322, 1.2], [196, -326, 1.5], [310, -318, 1.5],
      ]),
    ),
    '#FFFAF0',
    { air: '#E9E6CC', haze: 0.3 },
  ),
];
const fields = [
  [[200, 420], [80, 60], '#E7C467'],
  [[300, 420], [80, 60], '#C9D67E'],
  [[200, 500], [80, 60], '#B9CF74'],
  [[420, 330], [70, 60], '#E7C467'],
].map(([spot, size, crop]) => field(spot, size, { crop }));
const herd = [[-60, 372], [-34, 384], [-84, 392], [96, 392], [-10, 366]];
const forest = woods();
const behind = fromBackToFront(forest.filter(({ y }) => y < 200));
const before = fromBackToFront(
  forest.filter(({ y }) => y >= 200),
  standing(sheep(), herd),
);
const framing = inLight(
  [
    place(-60, 1480, pine(), 9),
    place(790, 1500, pine(), 10.4),
    place(90, 1474, bush(), 7),
    place(620, 1480, bush(), 7.4),
  ],
  '#8DB093',
);
const warmth = overAll(
  radialGradient(
    { x: 20, y: 4, radius: 110 },
    [0, fade('#FFF1C4', 0.5)],
    [0.45, fade('#FFF1C4', 0)],
    [0.65, fade(ink[700], 0)],
    [1, fade(ink[700], 0.28)],
  ),
);

const puff = circle(
  0,
  0,
  10,
  radialGradient({}, [0, fade('#FFF8E6', 0.95)], [0.6, fade('#F3E6CC', 0.7)], [1, fade('#EAD7A4', 0)]),
);

/** When something is set down, and how large it is: [beat, size]. */
export const landings = pieces.filter(({ beat }) => beat >= 0).map(({ beat, size }) => [beat, size]);

/** A piece is set down: it comes from above, sits, and dust flies up round it. */
function setDown({ beat, x, y, size, draw }, now) {
  const age = now - beat;
  if (age < -0.35) return null;
  const fall = during(age, -0.35, 0);
  const sat = during(age, 0, 0.9);
  const squash = Math.sin(sat * Math.PI * 3) * (1 - sat) ** 2 * 0.1;
  const dust = during(age, 0, 1.1);
  return [
    age < 0 && ellipse(x, y, 60 * size * fall, 30 * size * fall, fade(ink[900], 0.2 * fall)),
    moved(
      {
        x,
        y: y - 150 * (1 - fall * fall),
        wide: size * (1 + squash),
        high: size * (1 - squash),
        opacity: Math.min(1, fall * 4),
      },
      draw(now),
    ),
    dust > 0 &&
      dust < 1 &&
      Array.from({ length: 10 }, (_, index) => {
        const turn = (index / 10) * 2 * Math.PI + beat;
        const way = (52 + slowDown(dust) * 34) * size;
        return moved(
          {
            x: x + Math.cos(turn) * way,
            y: y + Math.sin(turn) * way * 0.52 + 4 - dust * 6,
            size: (0.6 + dust * 1.1) * size,
            opacity: (1 - dust) * 0.9,
          },
          puff,
        );
      }),
  ];
}

const smoke = (x, y, time) =>
  Array.from({ length: 5 }, (_, index) => {
    const age = (time * 0.16 + index / 5) % 1;
    return moved(
      {
        x: x + age * age * 34 + Math.sin(age * 6) * 3,
        y: y - age * 84,
        size: 0.35 + age * 1.1,
        opacity: Math.sin(age * Math.PI) * 0.7,
      },
      puff,
    );
  });

const sail = (time, from, speed, colour) => {
  const x = from + time * speed;
  const y = waterAt(x);
  return moved({ x, y: y + 6, turn: wave(time * 0.21 + from) * 2.4, size: 1.15 }, [
    line('M-26 4Q-44 8 -62 6M-26 7Q-40 14 -54 14', fade(paper[50], 0.5), 2),
    boat(colour),
  ]);
};

const people = [
  [-60, 150, 9, 4.5], [70, 140, -9, -4.5], [-120, 64, 8, -4], [120, 66, -8, -4], [30, 190, 0, 6],
  [-210, 62, 9, 4.5],
];

export function draw(now) {
  const zoom = through(now, [0, 2.5], [8.4, 1.36], [13.5, 1.18]);
  const look = camera({ zoom, eye: [0, 0] });
  const middle = through(now, [0, 112], [8.4, 4], [13.5, -12]);
  return [
    overAll(board.grass),
    moved(
      { x: 360, y: 640 - middle * zoom },
      look(1, [
        ground,
        fields,
        beyond,
        glints(now),
        moved({ opacity: during(now, 1.5, 4) }, streets),
        behind,
        pieces.map((piece) => setDown(piece, now)),
        now > 4 && smoke(-86, -46, now),
        people.map(
          ([x, y, right, down], index) =>
            now > 3 + index &&
            moved(
              {
                x: x + (right * (now - 6)) / 2,
                y: y + (down * (now - 6)) / 2 - Math.abs(wave(now * 0.8 + index / 3)) * 3,
                opacity: during(now, 3 + index, 3.5 + index),
              },
              someone(index),
            ),
        ),
        now > 2 && [
          sail(now, -420, 42, paper[50]),
          sail(now, -560, 44, '#F0998A'),
          sail(now, 250, 12, '#8CC6EA'),
        ],
        before,
      ]),
    ),
    cloudsAt(now),
    moved({ x: 360, y: 640, size: 1 + (zoom - 1.22) * 2.2 }, place(-360, -640, framing)),
    warmth,
  ];
}

// Clouds pass between the camera and the city, out of focus.
const cloud = [
  [-60, 10, 88, 46, 0.6], [20, -10, 96, 58, 0.65], [76, 18, 72, 40, 0.5], [-10, 28, 120, 34, 0.5],
].map(([x, y, wide, high, strength]) =>
  ellipse(
    x,
    y,
    wide,
    high,
    radialGradient(
      {}, [0, fade('#FFFFFF', strength)], [0.55, fade('#FFFFFF', strength * 0.75)], [1, fade('#FFFFFF', 0)],
    ),
  ),
);
const cloudsAt = (now) =>
  [[-420, 250, 1.5, 60], [560, 1010, 1.9, 70], [-760, 1090, 1.7, 76]].map(([x, y, size, speed]) =>
    moved({ x: x + now * speed * 0.7, y, size: size * 1.5, opacity: 0.45 }, cloud),
  );

const ripples = (() => {
  const random = randomNumbers(99);
  return Array.from({ length: 46 }, () => [random() * 800 - 400, random() * 50 - 22, random()]);
})();
const glints = (now) =>
  ripples.map(([x, off, phase]) => {
    const age = (now * 0.12 + phase) % 1;
    return line(
      `M${x + age * 24} ${waterAt(x) + off + 4}h${8 + phase * 8}`,
      fade(paper[50], Math.sin(age * Math.PI) * 0.7),
      2,
    );
  });
