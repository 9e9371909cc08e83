// A machine: its frame, and the arm that throws.

import { machineOf, siege as drawing } from '../../drawings/soldiers/siege.js';
import { place } from '../../drawings/svg.js';
import { group, tile } from '../model.js';
import { enlarged, partsOf } from './parts.js';

/** What it throws. */
export const load = (picture, soldier, scale) =>
  enlarged(scale, picture)(`${soldier.tier}_load`, [-16, -16, 32, 32], machineOf(soldier).load);

export function siege(picture, soldier, scale) {
  const { foot, back, front } = partsOf(drawing(soldier), 'foot', 'back', 'load', 'arm', 'front');
  const { pivot: [pivotX, pivotY], seat: [seatX, seatY], arm: armDrawing } = machineOf(soldier);
  const { tier } = soldier;
  const draw = enlarged(scale, picture);

  const whole = draw(tier, [-37, -66, 76, 77], drawing(soldier));
  const ground = draw(`${tier}_back`, [-37, -60, 76, 71], [foot, back]);
  const frame = draw(`${tier}_front`, [-33, -54, 68, 58], front);
  const arm = draw(`${tier}_arm`, [-42, -44, 66, 58], place(-pivotX, -pivotY, armDrawing));
  const shot = load(picture, soldier, scale);

  // It is too heavy to be lifted off its shadow.
  const pose = ({ ahead = 0, lean = 0, swing = 0, flown = 0, reloaded = 1 }) => [
    group({ x: ahead * scale, turn: lean }, [
      tile(ground),
      group({ x: pivotX * scale, y: pivotY * scale, turn: swing }, [
        tile(shot, (seatX - pivotX) * scale, (seatY - pivotY) * scale, { size: flown > 0 ? reloaded : 1 }),
        tile(arm),
      ]),
      tile(frame),
    ]),
    flown > 0 && tile(shot, (12 + flown * 70) * scale, (-62 - flown * 60) * scale, {
      turn: flown * 200,
      opacity: Math.min(1, 3 - flown * 3),
    }),
  ];
  return { whole, pose };
}
