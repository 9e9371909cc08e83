import { board, brass, dim, lit } from '../palette.js';
import { area, band, circle } from '../svg.js';

export const roundShield = ({ tier, team, metal, trim }, [x, y] = [-9, -14], radius = 8.4) => [
  circle(x, y, radius, dim(metal, 0.25)),
  circle(x, y, radius - 2, tier === 1 ? board.wood : team),
  circle(x, y, 2, trim),
];

export const knightShield = ({ tier, team, metal }) => [
  area('M-18 -24H-2V-13Q-3 -6 -10 -2Q-17 -6 -18 -13Z', tier >= 5 ? brass[500] : metal),
  area('M-15.8 -21.8H-4.2V-13Q-5 -7.6 -10 -4.6Q-15 -7.6 -15.8 -13Z', team),
  band('M-10 -21.8V-5M-15.6 -14.5H-4.4', tier >= 5 ? brass[300] : lit(team, 0.5), 2),
];
