// The fair of Three Lucky Days. Low screens show the reels of the cabinet only, long ones all of it.

import { boulder, bush, pine, tree } from '../land.js';
import { luckyCabinet } from '../lucky-cabinet.js';
import { board, leaf, mix, owner, paper, roof } from '../palette.js';
import { area, ellipse, line, place } from '../svg.js';
import { clearing, fromBackToFront, standing, sunlight, undergrowth, woods } from './scenery.js';

export const size = [580, 1300];
const [width] = size;
const above = 100; // the cabinet stands where its window has the reels

/** Pennants on a string that sags between two points. */
function bunting(from, to, sag) {
  const at = (share) => [0, 1].map((axis) =>
    from[axis] + (to[axis] - from[axis]) * share + (axis ? Math.sin(share * Math.PI) * sag : 0));
  const string = Array.from({ length: 19 }, (_, index) => at(index / 18).join(' ')).join('L');
  const colours = [roof.gold, owner.lord, paper[100], roof.war, leaf[500]];
  return [
    line(`M${string}`, paper[200], 2.4),
    Array.from({ length: 9 }, (_, index) => {
      const [[x, y], [endX, endY]] = [at((index + 0.14) / 9), at((index + 0.82) / 9)];
      const tip = `${(x + endX) / 2} ${(y + endY) / 2 + 30}`;
      return area(`M${x} ${y}L${endX} ${endY}L${tip}Z`, colours[index % colours.length]);
    }),
  ];
}

const isWood = (x, y) => y < 440 - Math.abs(x - 290) * 0.1 || (Math.abs(x - 290) > 250 && y < 570);
const trees = woods(29, isWood, {
  size, step: 46, pines: 0.6, colourAt: (y) => mix(board.pine, board.grassShade, Math.max(0, 0.35 - y / 1400)),
});

export const fair = () => [
  clearing('M-60 400Q150 350 330 370T660 420V1360H-60Z', {
    size,
    light: [[90, 620, 150, 40], [520, 740, 150, 44]],
    dark: [[500, 560, 150, 36], [60, 800, 140, 40]],
  }),
  fromBackToFront(trees),
  place(0, above, [
    undergrowth(12, 50, [6, 380, width - 12, 500]),
    ellipse(290, 1010, 420, 96, mix(board.sand, board.grass, 0.4)),
    ellipse(290, 1012, 400, 84, board.sand),
    bunting([266, 122], [-50, 128], 78),
    bunting([266, 122], [640, 112], 78),
    fromBackToFront(
      standing(tree(), [[6, 780, 1.9], [566, 720, 1.7], [574, 880, 2]]),
      standing(pine(), [[26, 690, 1.7], [560, 620, 1.5]]),
      standing(luckyCabinet(), [[266, 970]]),
      standing(bush(), [[20, 946, 1.9], [14, 1070, 1.8], [564, 1000, 1.5], [520, 1078, 2], [90, 1140, 2.2]]),
      standing(boulder(), [[60, 1052, 1.4], [470, 1150, 1.6]]),
    ),
  ]),
  sunlight(size),
];
