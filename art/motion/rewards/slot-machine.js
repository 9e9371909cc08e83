// The slot machine: its crank, and the stars when a reel stops.

import { brass, dim, fade, lit, rose } from '../../drawings/palette.js';
import { ellipse, line, rectangle, verticalGradient } from '../../drawings/svg.js';
import { during, glide, slowDown, through } from '../curves.js';
import { burst, effects } from '../effects.js';
import { group, once, sheet, tile } from '../model.js';

const picture = sheet('animation/star/yoyoleeffect', 'slot');
const { glow, ripple, spark, star } = effects(picture);

// The crank turns at the side of the cabinet: towards the player, down, and up again behind. One sees that circle
// almost from its edge.
const reach = 78;
const turned = (degrees) => {
  const [near, up] = [Math.sin(degrees * Math.PI / 180), Math.cos(degrees * Math.PI / 180)];
  return { near, x: -near * reach * 0.26, y: (near * 0.15 - up) * reach };
};

const bearing = picture('bearing', [-16, -30, 50, 60], [
  ellipse(0, 1, 12, 27, brass[700]),
  ellipse(-1, 0, 11, 25, verticalGradient(brass[200], brass[500])),
  ellipse(0, 0, 6, 14, brass[700]),
  rectangle(0, -7, 30, 14, verticalGradient('#F1F4F9', '#B7C1D3', '#76829A'), 3),
]);

const arm = picture('arm', [-10, -reach - 10, 20, reach + 20], [
  line(`M0 0V${-reach}`, brass[700], 15),
  line(`M-1 0V${-reach}`, brass[500], 11),
  line(`M-3 0V${-reach}`, brass[200], 3.4),
]);

const grip = picture('grip', [-8, -17, 56, 34], [
  rectangle(-4, -5, 14, 10, '#B7C1D3', 3),
  rectangle(4, -13, 42, 27, dim(rose[500], 0.4), 12),
  rectangle(4, -14, 41, 25, verticalGradient(lit(rose[500], 0.35), rose[500], dim(rose[500], 0.3)), 11),
  rectangle(10, -10, 26, 5, fade('#FFFFFF', 0.45), 2.5),
]);

export const crank = () => ({
  normal: once(46, (time) => {
    const { near, x, y } = turned(through(time, [0, 38], [0.08, 22], [0.92, 404, glide], [1, 398]));
    const hub = 12;
    return [
      tile(bearing, -hub),
      tile(arm, hub, 0, { turn: Math.atan2(x, -y) * 180 / Math.PI, high: Math.hypot(x, y) / reach }),
      tile(grip, hub + x, y, { size: 1 + near * 0.08 }),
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
