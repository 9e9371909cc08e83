// A rider: horse and man are one piece, and the lance moves by itself. It lies behind the shield, if he has one.

import { cavalry as drawing } from '../../drawings/soldiers/cavalry.js';
import { place } from '../../drawings/svg.js';
import { tile } from '../model.js';
import { enlarged, handled, partsOf } from './parts.js';

const [gripX, gripY] = [5, -35];

export function cavalry(picture, soldier, scale) {
  const { foot, horse, rider, lance, hand, shield } =
    partsOf(drawing(soldier), 'foot', 'horse', 'rider', 'lance', 'hand', 'shield');
  const { tier } = soldier;
  const draw = enlarged(scale, picture);

  const whole = draw(tier, [-36, -75, 84, 86], drawing(soldier));
  const piece = draw(`${tier}_body`, [-36, -75, 76, 86], [foot, horse, rider]);
  const held = draw(`${tier}_lance`, [-20, -24, 64, 38], place(-gripX, -gripY, [lance, hand]));
  const guard = shield && draw(`${tier}_shield`, [-21, -39, 24, 24], shield);

  const pose = ({ thrust = 0, couch = 0, ...moved }) => handled({ scale }, moved, [
    tile(piece),
    tile(held, (gripX + thrust) * scale, gripY * scale, { turn: couch }),
    guard && tile(guard),
  ]);
  return { whole, pose };
}
