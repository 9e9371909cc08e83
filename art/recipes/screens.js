// Backgrounds, the interface and the pictures of single screens.

import { choice, whole } from '../arguments.js';
import { battlefield, size as battlefieldSize } from '../drawings/backgrounds/battlefield.js';
import { brook, brookSize, thickets } from '../drawings/backgrounds/battlefield-scenery.js';
import { buildingSite, size as siteSize } from '../drawings/backgrounds/building-site.js';
import { challenges, size as challengeSize } from '../drawings/backgrounds/challenges.js';
import { fair, size as fairSize } from '../drawings/backgrounds/fair.js';
import { innerCity } from '../drawings/backgrounds/inner-city.js';
import { outerCity } from '../drawings/backgrounds/outer-city.js';
import { size as digSize, treasureDig } from '../drawings/backgrounds/treasure-dig.js';
import * as climb from '../drawings/challenge-tower-climb.js';
import * as campaign from '../drawings/campaign.js';
import { cloudBank } from '../drawings/clouds.js';
import * as sky from '../drawings/constellations.js';
import * as duel from '../drawings/duel.js';
import { digits, letter, styles } from '../drawings/figures.js';
import { logo } from '../drawings/logo.js';
import { reelShade } from '../drawings/lucky-cabinet.js';
import * as main from '../drawings/main-screen.js';
import * as shine from '../drawings/shine.js';
import { signs } from '../drawings/signs.js';
import { skins } from '../drawings/skins.js';
import { family, recipe } from './recipe.js';

const style = choice(styles, 'plain');
const yes = choice({ yes: true, no: false }, 'no');

const lights = {
  ring: [[0, 0, 100, 100], shine.ringOfLight, 8],
  reward: [[0, 0, 160, 70], shine.rewardGlow, 8],
  flames: [[0, 0, 110, 110], shine.flames, 8],
  gems: [[0, 0, 120, 60], shine.gemGlow, 7],
  gleam: [[0, 0, 300, 80], shine.loginGleam, 7],
};

export const screens = {
  skin: family(skins, ({ frame, insets, drawing }) => ({ ...recipe(frame, () => drawing), insets })),
  sign: family(signs, (draw) => recipe([0, 0, 64, 64], draw)),

  letter: recipe(null, letter, { character: { read: (word) => word }, style }),
  digits: recipe(null, digits, { style }),

  background: {
    inner_city: recipe([0, -360, 960, 1800], innerCity),
    outer_city: recipe([0, 0, 1440, 1280], outerCity),
    battlefield: recipe([0, 0, ...battlefieldSize], battlefield),
    brook: recipe([0, 0, ...brookSize], brook),
    thicket: family(thickets, ({ high, draw }) => recipe([-72, -high, 144, high + 16], draw)),
    building_site: recipe([0, 0, ...siteSize], buildingSite),
    fair: recipe([0, 0, ...fairSize], fair),
    treasure_dig: recipe([0, 0, ...digSize], treasureDig),
    challenge: family(challenges, (draw) => recipe([0, 0, ...challengeSize], draw)),
    night: recipe([0, 0, 640, 960], sky.nightSky),
    stars: recipe([0, 0, 640, 960], sky.nightStars, { layer: whole(1, 2) }),
  },

  start: {
    logo: recipe([0, 0, 400, 200], logo),
  },
  light: {
    ...family(lights, ([frame, draw, steps]) => recipe(frame, draw, { step: whole(1, steps) })),
    best: recipe([0, 0, 128, 128], shine.bestGlow),
    dusk: recipe([0, 0, 160, 240], shine.dusk),
  },
  main: {
    scene: recipe([0, 0, 110, 112], main.sceneButton, { scene: choice(main.scenes) }),
    handle: {
      left: recipe([0, 0, 64, 90], main.handles.left),
      right: recipe([0, 0, 64, 90], main.handles.right),
      up: recipe([0, 0, 60, 40], main.handles.up),
      down: recipe([0, 0, 60, 40], main.handles.down),
    },
    arrow: recipe([0, 0, 100, 110], main.guideArrow),
    clouds: recipe([0, 0, 230, 150], cloudBank, { number: whole(1, 3) }),
  },
  campaign: {
    chapter: recipe([0, 0, 161, 100], campaign.chapterTitle, {
      stage: choice(campaign.chapterStages), chosen: yes,
    }),
    row: recipe([0, 0, 600, 130], campaign.bossRow, { rank: choice(campaign.bossRanks), pressed: yes }),
  },
  climb: {
    storey: recipe([0, 0, 600, 275], climb.towerStorey),
    ground: recipe([0, 0, 600, 90], climb.towerGround),
    sky: recipe([0, 0, 600, 1100], climb.towerSky),
  },
  duel: {
    frame: recipe([0, 0, 150, 150], duel.portraitFrame),
    letter: recipe([0, 0, 80, 100], duel.versus, { letter: choice({ V: 'V', S: 'S' }) }),
    strip: recipe([0, 0, 260, 38], duel.attributeStrip),
    win: recipe([0, 0, 60, 36], duel.winMark),
    attribute: recipe([0, 0, 54, 54], duel.attributeMark, {
      attribute: choice(duel.attributes), marks: whole(1, 3),
    }),
  },
  reel_shade: recipe([0, 0, 120, 206], reelShade),
  constellation: recipe([0, 0, ...sky.size], sky.constellation, { number: whole(1, 12) }),
};
