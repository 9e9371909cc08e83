// A foot soldier: the piece on its base, and the arm that swings the sword or axe, or thrusts the spear.

import { fade, paper } from '../../drawings/palette.js';
import { infantry as drawing, weaponOf } from '../../drawings/soldiers/infantry.js';
import { area, place } from '../../drawings/svg.js';
import { tile } from '../model.js';
import { enlarged, handled, partsOf } from './parts.js';

const [shoulderX, shoulderY] = [7, -20];
const armFrames = { sword: [-3, -20, 20, 28], axe: [0, -25, 23, 41], spear: [0, -38, 15, 62] };

/** If he hops, his shadow is a picture of its own, which stays on the ground. */
export function infantry(picture, soldier, scale, { hops = false } = {}) {
  const { foot, weapon, torso, hand, head, shield } =
    partsOf(drawing(soldier), 'foot', 'weapon', 'torso', 'hand', 'head', 'shield');
  const [ground, ...base] = foot;
  const { tier } = soldier;
  const draw = enlarged(scale, picture);

  const whole = draw(`infantry_${tier}`, [-21, -57, 48, 68], drawing(soldier));
  const shadow = hops && draw('shadow', [-21, -6, 48, 18], ground);
  const body = [!hops && ground, base, torso, head, shield];
  const piece = draw(`infantry_${tier}_body`, [-21, -57, 48, 68], body);
  const kind = weaponOf(soldier);
  const arm = draw(`${kind}_${tier}`, armFrames[kind], place(-shoulderX, -shoulderY, [weapon, hand]));

  // The blur behind a fast blade, which follows its point and thins out.
  const trail = draw('sword_trail', [-26, -28, 46, 34], [
    area('M16 -18A24 24 0 0 0 -22 -9Q-8 -22 8 -9Z', fade(paper[50], 0.8)),
  ]);

  const pose = ({ swing = 0, reach = 0, thrust = 0, sweep = 0, ...moved }) => {
    const shoulder = [(shoulderX + reach + thrust) * scale, (shoulderY - Math.abs(reach)) * scale];
    const swung = tile(arm, ...shoulder, { turn: swing });
    const isBehind = swing < -10; // or the sword would hide the face
    return handled({ shadow, scale }, moved, [
      isBehind && swung,
      tile(piece),
      tile(trail, ...shoulder, { turn: swing, opacity: sweep }),
      !isBehind && swung,
    ]);
  };
  return { whole, pose };
}
