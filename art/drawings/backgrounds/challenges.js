// The challenges between which players choose in the Challenge Tower. A plate with a name lies over the lower end of
// each picture; low screens show less of the upper end.

import { challengeTower } from '../buildings/challenge-tower.js';
import { boulder, bush, pine, tree } from '../land.js';
import { board, brass, dim, fade, ink, lit, mix, owner, paper, plum, rose, sky } from '../palette.js';
import { arms, soldier } from '../soldiers/index.js';
import { area, circle, ellipse, line, place, rectangle, transformed, verticalGradient } from '../svg.js';
import { city, citySizes } from '../world/city.js';
import {
  clearing, clouds, fromBackToFront, randomNumbers, road, standing, sunlight, undergrowth, woods,
} from './scenery.js';

export const size = [580, 420];
const [width, height] = size;
const above = height - 262; // what only high screens show

const trooper = (arm, tier, team, mirrored) => {
  const drawing = soldier({ arm: arms[arm], tier, team });
  return mirrored ? transformed('scale(-1 1)', drawing) : drawing;
};

/** Our troops on the road to the foe's walls. */
function campaign() {
  const way = 'M-20 214Q120 214 210 176T420 128';
  const isWood = (x, y) => y < above + 74 - Math.abs(x - 300) / 12 || (x > 500 && y < above + 150);
  const trees = woods(23, isWood, { size, step: 36 });
  return [
    clearing(`M-40 ${above + 60}Q180 ${above + 20} 330 ${above + 40}T640 ${above + 70}V480H-40Z`, {
      size, light: [[170, above + 130, 130, 30], [430, above + 210, 150, 30]], dark: [[320, above + 90, 120, 20]],
    }),
    undergrowth(5, 40, [10, above + 90, width - 20, 100]),
    place(0, above, road(way, 26)),
    fromBackToFront(
      trees,
      standing(city({ owner: owner.foe, size: citySizes[3] }), [[446, above + 122, 1.5]]),
      standing(trooper('cavalry', 4, owner.lord), [[236, above + 176, 1.15]]),
      standing(trooper('infantry', 3, owner.lord), [[176, above + 188, 1.15], [128, above + 200, 1.15]]),
      standing(trooper('archer', 3, owner.lord), [[80, above + 204, 1.15], [34, above + 208, 1.15]]),
      standing(tree(), [[30, above + 128, 1.3], [84, above + 110, 1.1]]),
      standing(boulder(), [[300, above + 204, 1]]),
      standing(bush(), [[346, above + 198, 1.1], [560, above + 196, 1.2]]),
    ),
    sunlight(size),
  ];
}

/** The tower above the clouds. */
const tower = () => [
  rectangle(0, 0, width, height, verticalGradient('#4E6EAA', '#A9CBE2', '#F6E6C4')),
  clouds([[150, 60, 1.2, 0.45], [470, 110, 1, 0.5], [300, 150, 0.7, 0.4]]),
  place(0, above, [
    clouds([[80, 70, 1.1, 0.55], [500, 54, 1.2, 0.6], [190, 128, 0.8, 0.5], [420, 126, 0.9, 0.5]]),
    ellipse(290, 206, 250, 46, mix(board.grassShade, board.pine, 0.35)),
    ellipse(290, 198, 236, 40, board.grass),
    fromBackToFront(
      standing(challengeTower(), [[290, 170, 1.02]]),
      standing(pine(), [[112, 186, 1.2], [150, 172, 1], [438, 174, 1.1], [474, 188, 1.3]]),
      standing(boulder(), [[204, 196], [392, 198, 1.2]]),
      standing(trooper('infantry', 5, owner.lord), [[226, 206, 1.1]]),
    ),
    clouds([[40, 226, 1.5, 0.85], [552, 230, 1.6, 0.85], [170, 246, 1.2, 0.7], [430, 250, 1.2, 0.7]]),
  ]),
  sunlight(size),
];

/** Two champions on the sand, and everybody who has come to look. */
function arena() {
  const random = randomNumbers(31);
  const coats = [sky[500], rose[500], brass[500], plum[500], board.pine, paper[100]];
  const skins = ['#F2CDA4', '#DDA877', '#A9744F'];
  const rows = Array.from({ length: 10 }, (_, row) => 80 - 22 * (9 - row));
  const crowd = rows.map((y, row) =>
    Array.from({ length: 21 }, (_, seat) => {
      const x = seat * 30 - 10 + (row % 2) * 15 + random() * 6;
      return [
        rectangle(x - 11, y + 7, 22, 26, coats[Math.floor(random() * coats.length)], 9),
        circle(x, y, 8.5, skins[Math.floor(random() * skins.length)]),
      ];
    }));
  const pennant = (x, colour) => [
    line(`M${x} -30V112`, board.darkWood, 5),
    area(`M${x + 2} -26L${x + 46} -14L${x + 2} 0Z`, colour),
  ];
  return [
    rectangle(0, 0, width, height, verticalGradient(dim(board.wood, 0.55), dim(board.wood, 0.2))),
    place(0, above, [
      crowd,
      rectangle(0, 96, width, 30, dim(board.stone, 0.1)),
      rectangle(0, 96, width, 7, lit(board.stone, 0.45)),
      Array.from({ length: 13 }, (_, post) => rectangle(post * 48 - 4, 103, 3, 23, fade(ink[900], 0.16))),
      rectangle(0, 126, width, 136, verticalGradient(dim(board.sand, 0.12), board.sand)),
      ellipse(290, 178, 210, 34, lit(board.sand, 0.4)),
      [40, 494].map((x, side) => pennant(x, side ? owner.foe : owner.lord)),
      ellipse(212, 186, 46, 10, fade(ink[900], 0.16)),
      ellipse(368, 186, 46, 10, fade(ink[900], 0.16)),
      place(212, 184, trooper('infantry', 6, owner.lord), 2.1),
      place(368, 184, trooper('infantry', 6, owner.foe, true), 2.1),
    ]),
    sunlight(size),
  ];
}

export const challenges = { campaign, tower, arena };
