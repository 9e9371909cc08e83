// The slot machine: its lever, and the stars when a reel stops.

import { brass, fade, ink, lit, rose } from '../../drawings/palette.js';
import { circle, ellipse, line, rectangle, verticalGradient } from '../../drawings/svg.js';
import { during, overshoot, slowDown, through } from '../curves.js';
import { burst, effects } from '../effects.js';
import { group, once, sheet, tile } from '../model.js';

const picture = sheet('animation/star/yoyoleeffect', 'slot');
const { glow, ripple, spark, star } = effects(picture);

const socket = picture('socket', [-36, -26, 72, 56], [
  rectangle(-34, -20, 68, 48, ink[900], 16),
  rectangle(-31, -23, 62, 46, verticalGradient(brass[300], brass[700]), 14),
  rectangle(-25, -17, 50, 34, brass[500], 10),
  ellipse(0, 0, 15, 10, ink[800]),
]);

const rod = picture('rod', [-7, -60, 14, 64], [
  line('M0 0V-54', ink[900], 13),
  line('M0 0V-54', '#B7C1D3', 8),
  line('M-2 0V-54', '#F1F4F9', 2.4),
]);

const knob = picture('knob', [-24, -24, 48, 48], [
  circle(0, 0, 22, ink[900]),
  circle(0, 0, 19, rose[500]),
  circle(-3, -4, 14, lit(rose[500], 0.16)),
  ellipse(-7, -9, 5, 3.6, fade('#FFFFFF', 0.75)),
]);

export const lever = () => ({
  normal: once(46, (time) => {
    // 1 is up, -1 down. In between the lever points at the player, and its knob looks larger.
    const height = through(time, [0.04, 1], [0.4, -0.9], [0.52, -0.9], [0.84, 1, overshoot]);
    const near = Math.sqrt(Math.max(0, 1 - height * height));
    return [
      tile(socket, 0, 2),
      tile(rod, 0, 2, { wide: 1 + near * 0.25, high: height }),
      tile(knob, 0, 2 - height * 54, { size: 1 + near * 0.2 }),
    ];
  }),
});

const sparks = burst([spark, star], { count: 5, from: 24, to: 78, size: 1.2 });

export const reelStops = () => ({
  normal: once(34, (time) => [
    tile(glow, 0, 0, {
      size: through(time, [0, 0.5], [0.3, 2.6, slowDown]),
      opacity: through(time, [0, 0], [0.2, 0.9], [1, 0]),
    }),
    time > 0 && tile(ripple, 0, 0, { size: 0.6 + slowDown(time) * 1.9, opacity: 1 - time }),
    sparks(during(time, 0.02, 0.9)),
    group({ size: 0.6, turn: 36 }, sparks(during(time, 0.22, 1))),
  ]),
});
