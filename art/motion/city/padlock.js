// The padlock on a building that has to wait. It springs open and falls off.

import { brass, ink, paper } from '../../drawings/palette.js';
import { area, circle, line, rectangle, verticalGradient } from '../../drawings/svg.js';
import { during, overshoot, slowDown, speedUp, through } from '../curves.js';
import { burst, effects } from '../effects.js';
import { group, once, sheet, tile } from '../model.js';

const picture = sheet('animation/scene/cityScene', 'city');
const { spark } = effects(picture);

const body = picture('padlock', [-30, -6, 60, 48], [
  rectangle(-27, -3, 54, 44, ink[900], 11),
  rectangle(-24, 0, 48, 38, brass[700], 8),
  rectangle(-24, 0, 48, 34, verticalGradient(brass[200], brass[500]), 8),
  circle(0, 14, 5.6, ink[800]),
  area('M-2.6 15H2.6L4.4 27H-4.4Z', ink[800]),
]);

// The bow turns about its right leg.
const bowPath = 'M0 22V-12A14 14 0 0 0 -28 -12V6';
const bow = picture('padlock_bow', [-38, -36, 48, 66], [
  line(bowPath, ink[900], 13),
  line(bowPath, '#B7C1D3', 7),
  line('M-1 -13A13 13 0 0 0 -26 -16', paper[50], 2.4),
]);

const sparks = burst([spark], { count: 5, from: 26, to: 64, size: 1.3, turn: -80 });

export const padlock = () => ({
  normal: once(44, (time) => [
    group(
      {
        y: 2 + through(time, [0.5, 0], [0.62, -8, slowDown], [1, 46, speedUp]),
        turn: through(time, [0, 0], [0.07, 7], [0.15, -7], [0.24, 5], [0.3, 0], [0.6, 0], [1, 24, speedUp]),
        opacity: 1 - during(time, 0.78, 1),
      },
      tile(bow, 14, through(time, [0.28, 0], [0.42, -13, overshoot]), {
        wide: through(time, [0.36, 1], [0.56, -0.75]),
      }),
      tile(body),
    ),
    sparks(during(time, 0.3, 0.75)),
  ]),
});
