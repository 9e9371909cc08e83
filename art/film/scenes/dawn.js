// First light over an empty valley.

import { clouds, randomNumbers } from '../../drawings/backgrounds/scenery.js';
import { bush, pine, tree, tuft } from '../../drawings/land.js';
import { fade, mix, paper } from '../../drawings/palette.js';
import { beams } from '../../drawings/shine.js';
import { area, circle, ellipse, line, place, radialGradient, verticalGradient } from '../../drawings/svg.js';
import { during, through, wave } from '../../motion/curves.js';
import { along, glitter, groves, isDry, peaks, range, river } from '../land.js';
import { glow, inLight } from '../light.js';
import { camera, moved, overAll } from '../stage.js';

export const beats = 8;

const sun = [398, 560];

const random = randomNumbers(77);
const stars = Array.from({ length: 90 }, () => [
  random() * 1000 - 140,
  random() * 470 - 60,
  0.8 + random() * 1.5,
]);

const mountains = peaks([
  [-260, 560], [-120, 470], [-30, 540], [70, 420], [130, 480], [190, 452], [300, 590], [372, 610], [450, 596],
  [540, 470], [580, 500], [660, 400], [740, 520], [820, 470], [980, 600],
]);
const snow = [
  area('M70 420L110 460L92 470L74 456L52 478L36 466Z', '#FFFFFF'),
  area('M660 400L704 458L680 464L662 444L640 470L616 444Z', '#FFFFFF'),
];

const middle = (x) =>
  604 - 60 * Math.cos((x - 330) / 150) * (Math.abs(x - 380) / 400) + Math.abs(x - 385) * -0.14;
const foothills = (x) => 668 - Math.abs(x - 390) * 0.24 + 12 * Math.sin(x / 60);
const floor = () => 664;
const brow = (x) => 1160 + 60 * Math.cos((x - 360) / 170) + 8 * Math.sin(x / 40);

const course = [
  [386, 662, 3], [376, 676, 6], [402, 694, 10], [448, 718, 15], [446, 750, 20], [388, 786, 27], [322, 830, 36],
  [312, 884, 48], [366, 948, 64], [424, 1020, 84], [420, 1110, 112], [370, 1220, 150], [340, 1340, 190],
];

const onFoothills = along(foothills, [pine()], {
  seed: 3,
  count: 46,
  least: 0.35,
  most: 0.6,
  from: -100,
  to: 860,
});
const dry = isDry(course);
const woods = groves([pine(), pine('#6C9A58'), tree(), pine()], {
  seed: 11,
  clumps: 74,
  top: 674,
  bottom: 1130,
  sizeAt: (y) => 0.3 + ((y - 664) / 466) ** 1.1 * 2.1,
  isFree: (x, y, size) => dry(x, y, 26 * size),
});
const sweeps = [
  [130, 730, 300, 20], [640, 770, 260, 24], [90, 860, 260, 34], [700, 930, 260, 40], [60, 1040, 300, 50],
];
const onBrow = [
  place(70, 1180, pine(), 5.4),
  place(-26, 1230, pine(), 6.6),
  place(650, 1200, pine(), 5),
  place(736, 1240, pine(), 6.8),
  place(560, 1226, bush(), 3.4),
  place(170, 1222, bush(), 3),
];
const grass = along(brow, [tuft], { seed: 12, count: 44, least: 2, most: 3.6, sink: 60 });

const flock = Array.from({ length: 7 }, (_, index) => [
  Math.abs(index - 3) * -24,
  (index - 3) * 15 + (index % 2) * 5,
]);
const bird = (flap) =>
  line(`M-9 ${-5 * flap}Q-4 ${-5 * flap - 2} 0 0Q4 ${-5 * flap - 2} 9 ${-5 * flap}`, '#2E3E63', 2.4);

const soft = radialGradient({}, fade('#F4F3B4', 0.6), [0.6, fade('#EDF0AA', 0.35)], fade('#E3EEB4', 0));

const mist = (colour, strength) =>
  ellipse(
    0,
    0,
    340,
    46,
    radialGradient({}, fade(colour, strength), [0.5, fade(colour, strength * 0.6)], [1, fade(colour, 0)]),
  );

export function draw(now) {
  const time = now / beats;
  const day = through(time, [0, 0], [0.85, 1]);
  const hour = (night, morning) => mix(night, morning, day);
  const sky = (night, red, morning) =>
    day < 0.5 ? mix(night, red, day * 2) : mix(red, morning, day * 2 - 1);
  const look = camera({ y: through(time, [0, -46], [1, 10]), zoom: 1 + 0.16 * time, eye: [398, 620] });
  const sunY = sun[1] + 96 * (1 - through(time, [0.05, 0], [1, 1]));

  // What has its own colours is painted in both lights, one over the other.
  const inBoth = (drawing, morning, options) => [
    inLight(drawing, '#46578F', { air: '#33457A', ...options }),
    moved({ opacity: day }, inLight(drawing, morning, { air: '#FFDDA6', ...options })),
  ];

  return [
    overAll(
      verticalGradient(
        sky('#141D3C', '#4A63A8', '#5C9BCB'),
        [0.22, sky('#2A3768', '#A98BB8', '#9CCBE0')],
        [0.4, sky('#6A6390', '#F2AE92', '#FBDFAE')],
        [0.5, sky('#C98F86', '#FFD08C', '#FFE7B4')],
        [1, '#FFE7B4'],
      ),
    ),
    look(
      0.02,
      stars.map(([x, y, r], index) =>
        circle(
          x,
          y,
          r,
          fade(paper[50], Math.max(0, 0.9 - day * 1.5) * (0.7 + 0.3 * wave(time * 3 + index / 7))),
        ),
      ),
    ),
    look(
      0.05,
      glow(sun[0], sunY, 430, hour('#F2A07A', '#FFE9AE'), 0.55 + 0.35 * day),
      moved({ x: sun[0], y: sunY, turn: time * 14, opacity: 0.4 * day }, beams(620, '#FFF3CF', 18)),
      circle(sun[0], sunY, 40, hour('#FFD9A0', '#FFFBEA')),
      moved(
        { x: time * 26, opacity: 0.3 + 0.6 * day },
        inLight(
          clouds([[120, 360, 1.1, 0.8], [590, 300, 1.3, 0.75], [250, 220, 0.7, 0.6], [690, 440, 0.8, 0.7]]),
          hour('#B58AA0', '#FFF1DC'),
        ),
      ),
    ),
    look(
      0.12,
      range(mountains, verticalGradient(hour('#3C4A7E', '#9DB9D6'), hour('#8A7796', '#F6DDB8')), 680),
      inLight(snow, hour('#7C86B4', '#FFF6E6')),
    ),
    look(0.2, range(middle, verticalGradient(hour('#33467A', '#86AFB9'), hour('#6D6A92', '#EFDDB0')), 700)),
    moved({ x: 360 - 70 * time, y: 640 }, mist(hour('#B59AB0', '#FFF1CF'), 0.75)),
    look(
      0.32,
      range(foothills, verticalGradient(hour('#2B4068', '#8DBB8C'), hour('#4A5B82', '#D8DDA0')), 760),
      inBoth(onFoothills, '#FFF0C8', { haze: 0.42 }),
    ),
    look(
      0.5,
      range(
        floor,
        verticalGradient(
          hour('#55678F', '#E3E2A4'),
          [0.12, hour('#2F4A6E', '#B9D486')],
          [0.5, hour('#23395E', '#86B566')],
          '#3F6E4A',
        ),
        1500,
      ),
      moved(
        { opacity: 0.15 + 0.5 * day },
        sweeps.map((sweep) => ellipse(...sweep, soft)),
      ),
      river(course, hour('#2C466A', '#D9CF96'), 0.16),
      river(
        course,
        verticalGradient(
          hour('#F0B692', '#FFF0C2'),
          [0.14, hour('#A28BA6', '#CFE3D6')],
          [0.5, hour('#3D5B8C', '#7CC3D6')],
          [1, hour('#263E6C', '#3E8DB4')],
        ),
      ),
      glitter(course, time * 1.6, { count: 60, seed: 4, strength: 0.25 + 0.6 * day }),
      inBoth(woods, '#FFF4D6', { haze: 0.12 }),
    ),
    moved({ x: 250 + 90 * time, y: 760 }, mist(hour('#8C86AC', '#FFF4D8'), 0.5 - 0.2 * time)),
    moved({ x: 470 - 120 * time, y: 930 }, mist(hour('#7E80AA', '#FFF6DF'), 0.42 - 0.25 * time)),
    moved(
      { x: -120 + 520 * time, y: 470 - 90 * time, size: 1 - time * 0.2, opacity: during(time, 0.3, 0.4) },
      flock.map(([x, y], index) => place(x, y, bird(wave(time * 9 + index * 0.17)))),
    ),
    look(
      1.7,
      range(brow, verticalGradient(hour('#1B2F4A', '#5B9554'), hour('#13233C', '#2F5E45')), 1700),
      inBoth([grass, onBrow], '#B9D0B4', { air: '#1E3350', haze: 0.2 }),
    ),
  ];
}
