// Evening. Windows light up all over the land, as if the sky went on below, and the game tells its name.

import { loginCastle } from '../../drawings/backgrounds/login-castle.js';
import { randomNumbers } from '../../drawings/backgrounds/scenery.js';
import { crown, heights, letters, lettersAt, ornament } from '../../drawings/game-name.js';
import { bush, pine, tree } from '../../drawings/land.js';
import { fade, ink, owner, paper } from '../../drawings/palette.js';
import { area, circle, ellipse, line, place, verticalGradient } from '../../drawings/svg.js';
import { city, citySizes } from '../../drawings/world/city.js';
import {
  arc, bounce, during, overshoot, polar, slowDown, speedUp, through, wave,
} from '../../motion/curves.js';
import { waving } from '../cloth.js';
import { along, range } from '../land.js';
import { glow, inLight } from '../light.js';
import { camera, moved, overAll } from '../stage.js';

export const beats = 16;

const night = '#7C86C8';
const unlit = '#4C5690';
const random = randomNumbers(2024);
const stars = Array.from({ length: 190 }, () => [
  random() * 1040 - 160,
  random() ** 1.3 * 900 - 330,
  0.7 + random() ** 3 * 2.4,
  random(),
]);

// Ranges from far to near: how deep they lie, their edge, colours, and the cities on them as [x, down, size, kind].
const roofs = [owner.lord, owner.ally, '#8E6CC0', owner.foe, '#E6AE42', '#3F9C94'];
const lands = [
  [
    0.16,
    (x) => 640 + 22 * Math.sin(x / 110) + 10 * Math.sin(x / 37),
    ['#566199', '#6E6E9E'],
    0.4,
    [
      [60, 16, 0.2, 1], [150, 8, 0.26, 2], [262, 12, 0.18, 1], [470, 14, 0.22, 1], [560, 6, 0.28, 3],
      [668, 12, 0.2, 1],
    ],
  ],
  [
    0.3,
    (x) => 686 + 26 * Math.sin(x / 135 + 2),
    ['#46558F', '#566199'],
    0.28,
    [
      [18, 26, 0.34, 2], [112, 22, 0.3, 1], [214, 30, 0.36, 1], [520, 22, 0.34, 2], [620, 30, 0.42, 3],
      [706, 26, 0.3, 1],
    ],
  ],
  [
    0.5,
    (x) => 752 + 20 * Math.sin(x / 150 + 4.2),
    ['#38497F', '#41518A'],
    0.16,
    [[66, 40, 0.62, 3], [178, 44, 0.46, 1], [590, 40, 0.5, 1], [676, 52, 0.66, 2]],
  ],
].map(([depth, heightAt, colours, haze, cities], index) => {
  const options = { air: '#6A72AE', haze };
  return {
    depth,
    heightAt,
    ground: [
      range(heightAt, verticalGradient(...colours), 1500),
      inLight(
        along(heightAt, [pine(), tree()], {
          seed: index + 31,
          count: 34,
          least: 0.4 + index * 0.22,
          most: 0.6 + index * 0.35,
          sink: 30 + index * 14,
        }),
        '#5E6DAE',
        options,
      ),
    ],
    cities: cities.map(([x, down, size, kind], number) => {
      const drawing = city({ owner: roofs[(number * 2 + index) % roofs.length], size: citySizes[kind] });
      return {
        x,
        y: heightAt(x) + down,
        size,
        at: 0.7 + ((x * 7 + index * 131) % 100) / 22,
        dark: inLight(drawing, night, { ...options, windows: unlit }),
        lit: inLight(drawing, '#A596C4', { ...options, windows: '#FFE9A8' }),
      };
    }),
  };
});

// Single windows, too far away to see their houses: [range, x, down, size, beat].
const windows = Array.from({ length: 420 }, () => {
  const index = Math.floor(random() * 3);
  return [
    index,
    random() * 1000 - 140,
    8 + random() ** 1.3 * [150, 190, 190][index],
    0.8 + random() * (0.6 + index * 0.5),
    0.6 + random() * 7,
  ];
});

const hill = (x) => 850 + ((x - 366) / 300) ** 2 * 58;
const castle = (windows, light) => waving(inLight(place(-326, -636, loginCastle), light, { windows }));
const darkCastle = castle(unlit, night);
const litCastle = castle('#FFE9A8', '#A9A0D2');
const plants = inLight(
  [
    ...[
      [182, 868, 1.5], [150, 880, 1.9], [560, 870, 1.6], [596, 884, 2], [636, 900, 1.8],
    ].map(([x, y, size]) => place(x, y, pine(), size)),
    ...[[226, 862, 1.3], [514, 864, 1.4], [200, 866, 1]].map(([x, y, size]) => place(x, y, bush(), size)),
    ...[[90, 912, 1.9], [676, 936, 2.1]].map(([x, y, size]) => place(x, y, tree(), size)),
  ],
  '#6474B4',
);
const road =
  'M350 852H388Q398 884 356 910Q280 946 330 996Q388 1046 470 1120Q560 1200 580 1400L600 1700H60L80 1400' +
  'Q130 1180 210 1090Q270 1010 236 960Q214 910 290 882Q346 864 350 852Z';
const framing = inLight(
  [
    place(-40, 1490, pine(), 9.4),
    place(776, 1500, pine(), 10),
    place(90, 1500, pine(), 6.6),
    place(650, 1510, pine(), 6.4),
  ],
  '#4A5C96',
);

const lanterns = Array.from({ length: 22 }, (_, index) => [
  40 + random() * 640,
  900 + random() * 260,
  0.5 + random() * 0.9,
  7.5 + (index / 22) * 7,
  random(),
]);
const lantern = [
  area('M-7 -9Q0 -13 7 -9L5 8Q0 10 -5 8Z', verticalGradient('#FFD98A', '#F59A3C')),
  area('M-4 -8Q0 -10 3 -8L2 7Q0 8 -3 7Z', fade('#FFF3CF', 0.6)),
];

const spark = area(
  'M0 -12C0.6 -4 4 -0.6 12 0C4 0.6 0.6 4 0 12C-0.6 4 -4 0.6 -12 0C-4 -0.6 -0.6 -4 0 -12Z',
  paper[50],
);

/** The name lands as on the login screen: letter by letter, and then the crown. The time is that of the fall. */
function title(time, after) {
  return [
    moved({ y: heights.ornament, wide: through(time, [0.5, 0], [0.75, 1, overshoot]) }, ornament),
    letters.map((letter, index) => {
      const fall = during(time, index * 0.045, index * 0.045 + 0.36);
      return moved(
        { x: letter.x, y: -260 * (1 - bounce(fall)), opacity: Math.min(1, fall * 6) },
        lettersAt([{ ...letter, x: 0 }]),
      );
    }),
    moved(
      {
        y: heights.crown + through(time, [0.58, -140], [0.72, 4, speedUp], [0.82, 0]),
        turn: through(time, [0.58, -24], [0.72, 0], [0.77, 5], [0.84, 0]),
        opacity: during(time, 0.58, 0.64),
      },
      crown,
    ),
    Array.from({ length: 10 }, (_, index) => {
      const age = during(time, 0.72, 1.25);
      const [x, y] = polar(index * 36 + 12, 30 + 110 * slowDown(age) * (index % 2 ? 1 : 0.75));
      return (
        age > 0 &&
        age < 1 &&
        moved({ x, y: y + heights.crown, size: arc(age) ** 0.7 * 1.5, turn: age * 90 }, spark)
      );
    }),
    [[22, heights.crown - 20, 0], [-258, -88, 1], [258, -84, 1.8], [96, -70, 2.6]].map(([x, y, at]) => {
      const age = during(after, at, at + 1.1);
      return age > 0 && age < 1 && moved({ x, y, size: arc(age) * 1.6, turn: age * 50 }, spark);
    }),
  ];
}

export function draw(now) {
  const time = now / beats;
  const tilt = through(now, [0, -190], [2, -180], [9, 0]);
  const seen = camera({
    y: through(now, [0, -1060], [2, -980], [9, 0]),
    zoom: through(now, [0, 1.1], [9, 1], [16, 1.03]),
    eye: [366, 760],
  });
  const look = (depth, ...drawing) => moved({ y: tilt }, seen(depth, drawing));
  const fall = (now - 9.84) / 3;
  const home = during(now, 7, 8.2);
  const falling = during(now, 2.6, 4.1); // a star
  return [
    overAll(
      verticalGradient(
        '#141B42', [0.2, '#27306A'], [0.4, '#5A4F8E'], [0.52, '#C08098'], [0.6, '#F0AE8C'], [1, '#F0AE8C'],
      ),
    ),
    look(
      0.06,
      stars.map(([x, y, r, phase]) =>
        circle(
          x,
          y,
          r,
          fade(paper[50], Math.max(0, Math.min(1, 1.1 - y / 560)) * (0.65 + 0.35 * wave(now * 0.3 + phase))),
        ),
      ),
    ),
    moved({ x: 560 - 330 * falling, y: 150 + 120 * falling, opacity: arc(falling) }, [
      line('M0 0L88 -32', fade(paper[50], 0.35), 2.4),
      line('M0 0L34 -12.4', paper[50], 2.8),
    ]),
    look(0.08, glow(366, 650, 420, '#FFC99A', 0.6)),
    lands.map(({ depth, heightAt, ground, cities }, index) =>
      look(
        depth,
        ground,
        windows
          .filter(([home]) => home === index)
          .map(([, x, down, size, at]) => {
            const light = during(now, at, at + 0.25);
            return (
              light > 0 && [
                circle(x, heightAt(x) + down, size * 3.4, fade('#FFC46A', 0.22 * light)),
                circle(
                  x,
                  heightAt(x) + down,
                  size,
                  fade('#FFE9A8', light * (0.85 + 0.15 * wave(now * 0.4 + x))),
                ),
              ]
            );
          }),
        cities.map(({ x, y, size, at, dark, lit }) => {
          const light = during(now, at, at + 0.35);
          return [
            moved({ x, y, size }, light < 1 && dark, light > 0 && moved({ opacity: light }, lit)),
            light > 0 &&
              glow(
                x,
                y - 26 * size,
                (95 + 60 * arc(during(now, at, at + 1))) * size,
                '#FFD48A',
                0.5 * light + 0.4 * arc(during(now, at, at + 1)),
              ),
          ];
        }),
      ),
    ),
    look(
      1,
      range(hill, verticalGradient('#4C66A0', [0.3, '#2F4A7C'], [1, '#1C2C54']), 1800),
      area(road, verticalGradient('#9A93BE', '#5C6498')),
      ellipse(376, 852, 230, 16, fade(ink[900], 0.3)),
      moved(
        { x: 366, y: 852, size: 1.26 },
        home < 1 && darkCastle(now * 0.4),
        home > 0 && moved({ opacity: home }, litCastle(now * 0.4)),
      ),
      home > 0 && glow(366, 700, 330, '#FFD48A', 0.28 * home),
      plants,
    ),
    lanterns.map(([x, y, size, at, phase]) => {
      const age = now - at;
      return (
        age > 0 &&
        moved(
          {
            x: x + wave(age * 0.14 + phase) * 18,
            y: y - age * (50 + 26 * size),
            size: size * 1.25,
            opacity: Math.min(1, age * 1.4),
          },
          glow(0, 0, 42, '#FFB45E', 0.55),
          lantern,
        )
      );
    }),
    look(1.5, framing),
    overAll(verticalGradient(fade(ink[900], 0), [0.72, fade(ink[900], 0)], [1, fade(ink[900], 0.55)])),
    fall > 0 && moved({ x: 360, y: 226, size: 1.14 }, title(Math.min(1.3, fall), now - 12.6)),
    overAll(fade('#FFF6DC', Math.max(0, 1 - now / 1.6) ** 2)),
  ];
}
