// The soldiers of the battle: what each arm does while it waits, strikes and is struck.
//
// They look to the right. A blow lands 0.3 seconds after its start, when the target flinches.

import { owner } from '../../drawings/palette.js';
import { weaponOf } from '../../drawings/soldiers/infantry.js';
import { machineOf } from '../../drawings/soldiers/siege.js';
import { tiers } from '../../drawings/soldiers/tiers.js';
import { transformed } from '../../drawings/svg.js';
import { during, slowDown, speedUp, through, wave } from '../curves.js';
import { archer } from '../figures/archer.js';
import { cavalry } from '../figures/cavalry.js';
import { infantry } from '../figures/infantry.js';
import { siege } from '../figures/siege.js';
import { loop, once, sheet, still, tile } from '../model.js';
import { arrowRain, stoneRain } from './volleys.js';

// The scales of soldiers, of whom many make a squad.
const onFoot = 1.2;
const onWheelsOrHooves = 1.08;

/** Attackers are blue and look to the right, defenders are red and look to the left, as the cities behind them do. */
const sheetsOf = (folder, prefix, drawn = (picture) => picture) => ({
  foot: drawn(sheet(`animation/war/${folder}0`, `${prefix}foot`)),
  riders: drawn(sheet(`animation/war/${folder}1`, `${prefix}rider`)),
  machines: drawn(sheet(`animation/war/${folder}2`, `${prefix}siege`)),
});
const mirrored = (picture) => (name, [left, top, width, height], drawing) =>
  picture(name, [-left - width, top, width, height], transformed('scale(-1 1)', drawing));
export const sides = {
  attacker: { team: owner.lord, sheets: sheetsOf('soilderResource', '') },
  defender: { team: owner.foe, sheets: sheetsOf('defenderResource', 'defender_', mirrored) },
};

// Swords and axes come down from above; a spear is levelled first.
const slash = (time) => ({
  ahead: through(time, [0, 0], [0.35, -7], [0.62, 15, speedUp], [0.75, 14], [1, 0]),
  lean: through(time, [0, 0], [0.38, -6, slowDown], [0.62, 7, speedUp], [0.76, 5], [1, 0]),
  swing: through(time, [0, 0], [0.38, -44, slowDown], [0.64, 80, speedUp], [0.76, 86], [1, 0]),
  reach: through(time, [0, 0], [0.38, -14, slowDown], [0.64, 4, speedUp], [1, 0]),
  sweep: through(time, [0.5, 0], [0.62, 1], [0.8, 0]),
});
const stab = (time) => ({
  ahead: through(time, [0, 0], [0.35, -7], [0.62, 13, speedUp], [0.75, 12], [1, 0]),
  lean: through(time, [0, 0], [0.38, -6, slowDown], [0.62, 6, speedUp], [0.76, 4], [1, 0]),
  swing: through(time, [0, 0], [0.3, 80, slowDown], [0.62, 72], [0.78, 72], [1, 0]),
  thrust: through(time, [0, 0], [0.38, -5, slowDown], [0.62, 15, speedUp], [0.76, 13], [1, 0]),
});

// strike() gives the pose at a time from 0 to 1. Machines do not breathe.
export const arms = {
  archer: {
    sheet: 'foot',
    scale: onFoot,
    figure: archer,
    strike: (time) => ({
      lean: through(time, [0, 0], [0.4, -5], [0.62, -5], [0.72, 4, slowDown], [1, 0]),
      aim: through(time, [0, 0], [0.4, -16, slowDown], [0.7, -16], [1, 0]),
      flown: time < 0.92 ? during(time, 0.6, 0.9) : 0,
    }),
    effect: arrowRain,
  },
  infantry: {
    sheet: 'foot',
    scale: onFoot,
    figure: infantry,
    strike: (time, outfit) => (weaponOf(outfit) === 'spear' ? stab(time) : slash(time)),
  },
  cavalry: {
    sheet: 'riders',
    scale: onWheelsOrHooves,
    figure: cavalry,
    strike: (time) => ({
      ahead: through(time, [0, 0], [0.35, -10], [0.62, 18, speedUp], [0.76, 15], [1, 0]),
      lean: through(time, [0, 0], [0.36, -9, slowDown], [0.62, 5, speedUp], [0.8, 2], [1, 0]),
      couch: through(time, [0, 0], [0.36, 12], [0.6, 24], [0.78, 20], [1, 0]),
      thrust: through(time, [0.4, 0], [0.62, 9, speedUp], [0.78, 8], [1, 0]),
    }),
  },
  siege: {
    sheet: 'machines',
    scale: onWheelsOrHooves,
    figure: siege,
    strike: (time, outfit) => {
      const { turns: [back, over] } = machineOf(outfit);
      return {
        ahead: through(time, [0.4, 0], [0.66, 4, speedUp], [1, 0]),
        lean: through(time, [0.5, 0], [0.66, 3, speedUp], [0.85, -1], [1, 0]),
        swing: through(time, [0, 0], [0.38, back], [0.62, over, speedUp], [0.74, over * 0.85], [1, 0]),
        flown: during(time, 0.56, 0.9),
        reloaded: during(time, 0.82, 1),
      };
    },
    effect: stoneRain,
  },
};

// This doesn't turn the pictures: there may be a hundred of them, and upright ones are drawn much faster.
const breathing = (whole) => (time) => {
  const breath = wave(time) * 0.02;
  return tile(whole, 0, 0, { wide: 1 - breath / 2, high: 1 + breath });
};

/** He is thrown back and flattened for a moment. */
const struck = (whole) => (time) => {
  const blow = through(time, [0, 0], [0.3, 1, slowDown], [1, 0]);
  return tile(whole, blow * -14, 0, { wide: 1 + blow * 0.06, high: 1 - blow * 0.12, turn: blow * -5 });
};

export function soldier({ arm: { sheet: kind, scale, figure, strike, effect }, tier, side: { team, sheets } }) {
  const picture = sheets[kind];
  const outfit = { tier, team, ...tiers[tier] };
  const { whole, pose } = figure(picture, outfit, scale);
  return {
    standBy: figure === siege ? still(tile(whole)) : loop(36, breathing(whole)),
    attack: once(24, (time) => pose(strike(time, outfit))),
    hurt: once(10, struck(whole)),
    ...(effect && { effect: effect(picture, outfit, scale) }),
    power: still(tile(whole)),
  };
}
