// An archer: the piece on its base, and the bow, which lacks its arrow while that flies.

import { archer as drawing, bowOf, looseString } from '../../drawings/soldiers/archer.js';
import { place } from '../../drawings/svg.js';
import { group, tile } from '../model.js';
import { enlarged, handled, partsOf } from './parts.js';

const [gripX, gripY] = [6, -19];
const held = (...parts) => place(-gripX, -gripY, parts);
const bowFrames = { bow: [-10, -22, 38, 44], longbow: [-10, -36, 38, 64], crossbow: [-16, -18, 44, 36] };

function partsOfArcher(soldier) {
  const { foot, quiver, torso, head, bow, drawingHand, bowHand } =
    partsOf(drawing(soldier), 'foot', 'quiver', 'torso', 'head', 'bow', 'drawingHand', 'bowHand');
  const { limbs, shaft, tip } = partsOf(bow, 'limbs', 'string', 'shaft', 'tip');
  return {
    foot,
    body: [quiver, torso, head],
    bow,
    limbs,
    hands: [drawingHand, bowHand],
    shot: [shaft, tip],
  };
}

/** His arrow. It points to the right and turns about its end. */
const arrow = (soldier) => held(partsOfArcher(soldier).shot);

/** Three of his arrows on their way down. */
export const flight = (picture, soldier, scale) =>
  enlarged(scale, picture)(`flight_${soldier.tier}`, [-4, -11, 48, 30], [
    arrow(soldier), place(-2, 14, arrow(soldier)), place(15, -6, arrow(soldier)),
  ]);

export function archer(picture, soldier, scale) {
  const { foot, body, bow, limbs, hands } = partsOfArcher(soldier);
  const { tier } = soldier;
  const draw = enlarged(scale, picture);

  const whole = draw(`archer_${tier}`, [-22, -57, 56, 68], drawing(soldier));
  const piece = draw(`archer_${tier}_body`, [-22, -57, 50, 68], [foot, body]);
  const frame = bowFrames[bowOf(soldier)];
  const drawn = draw(`bow_${tier}_drawn`, frame, held(bow, hands));
  const loose = draw(`bow_${tier}_loose`, frame, held(limbs, looseString(soldier), hands));
  const shot = draw(`arrow_${tier}`, [-2, -5, 30, 10], arrow(soldier));

  const pose = ({ aim = 0, flown = 0, ...moved }) => handled({ scale }, moved, [
    tile(piece),
    group({ x: gripX * scale, y: gripY * scale, turn: aim }, [
      tile(flown > 0 ? loose : drawn),
      flown > 0 && tile(shot, flown * 110 * scale, 0, { opacity: Math.min(1, 3 - flown * 3) }),
    ]),
  ]);
  return { whole, pose };
}
