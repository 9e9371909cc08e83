// A catapult or trebuchet: the wheeled frame, and the arm that throws the stone.

import { isTrebuchet, siege as drawing } from '../../drawings/soldiers/siege.js';
import { place } from '../../drawings/svg.js';
import { group, tile } from '../model.js';
import { enlarged, partsOf } from './parts.js';

const shapeOf = (soldier) => isTrebuchet(soldier)
  ? { pivot: [8, -38], stone: [-24, -26], armFrame: [-34, -16, 56, 40] }
  : { pivot: [2, -13], stone: [-23, -41 - soldier.tier], armFrame: [-38, -36, 44, 42] };

function partsOfSiege(soldier) {
  const { foot, banner, arm, ...frame } = partsOf(
    drawing(soldier),
    'foot', 'banner', 'arm', 'beam', 'shade', 'trestle', 'axle', 'irons', 'wheels', 'shield',
  );
  const { timber, light, spoon, stone, shine } = partsOf(arm, 'timber', 'light', 'spoon', 'stone', 'shine');
  return {
    back: [foot, banner],
    arm: [timber, light, spoon],
    load: [stone, shine],
    front: Object.values(frame),
  };
}

/** What it throws. */
export function load(picture, soldier, scale) {
  const [x, y] = shapeOf(soldier).stone;
  const stone = place(-x, -y, partsOfSiege(soldier).load);
  return enlarged(scale, picture)(`${soldier.tier}_load`, [-10, -10, 20, 20], stone);
}

export function siege(picture, soldier, scale) {
  const parts = partsOfSiege(soldier);
  const { tier } = soldier;
  const draw = enlarged(scale, picture);
  const { pivot: [pivotX, pivotY], stone: [stoneX, stoneY], armFrame } = shapeOf(soldier);

  const whole = draw(tier, [-33, -55, 70, 66], drawing(soldier));
  const back = draw(`${tier}_back`, [-31, -50, 68, 62], parts.back);
  const front = draw(`${tier}_front`, [-31, -44, 68, 50], parts.front);
  const arm = draw(`${tier}_arm`, armFrame, place(-pivotX, -pivotY, parts.arm));
  const stone = load(picture, soldier, scale);

  // It is too heavy to be lifted off its shadow.
  const pose = ({ ahead = 0, lean = 0, swing = 0, flown = 0, reloaded = 1 }) => [
    group({ x: ahead * scale, turn: lean }, [
      tile(back),
      group({ x: pivotX * scale, y: pivotY * scale, turn: swing }, [
        tile(stone, (stoneX - pivotX) * scale, (stoneY - pivotY) * scale, { size: flown > 0 ? reloaded : 1 }),
        tile(arm),
      ]),
      tile(front),
    ]),
    flown > 0 && tile(stone, (12 + flown * 70) * scale, (-62 - flown * 60) * scale, {
      turn: flown * 200,
      opacity: Math.min(1, 3 - flown * 3),
    }),
  ];
  return { whole, pose };
}
