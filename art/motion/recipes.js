// The recipes that animations.txt may name. Each draws the actions of a model.

import { choice, whole } from '../arguments.js';
import { buildings } from '../drawings/backgrounds/inner-city/plan.js';
import { family, recipe } from '../recipes/recipe.js';
import { building } from './city/buildings.js';
import { construction } from './city/construction.js';
import { gem } from './city/gem.js';
import { levelUp } from './city/level-up.js';
import { padlock } from './city/padlock.js';
import { barSpark, loadingBar } from './login/loading-bar.js';
import { castleRises, castleStands, foreground, loginBackdrop } from './login/scene.js';
import { titleArrives, titleStands } from './login/title.js';
import { bannerOpens, levelStands, starAppears } from './rewards/lord-level-up.js';
import { prizeWon, taskDone } from './rewards/mission.js';
import { generalLight } from './rewards/new-general.js';
import { crank, reelStops } from './rewards/slot-machine.js';
import { chestOpens, chestShines, equipmentFlash, orangeGlow, purpleGlow } from './rewards/treasure.js';
import { lightingUp, litStar, lockedStar, starStone, waitingStar } from './stars/star-map.js';
import { climbers } from './tower/climbers.js';
import { spinner } from './waiting/spinner.js';
import { swordsman } from './waiting/swordsman.js';
import { appearance, blow, duelStar } from './war/marks.js';
import { arms, sides, soldier } from './war/soldiers.js';
import { chosenTile } from './world/chosen-tile.js';

const plain = {
  spinner,
  swordsman,
  castle_rises: castleRises,
  castle_stands: castleStands,
  foreground,
  login_backdrop: loginBackdrop,
  loading_bar: loadingBar,
  bar_spark: barSpark,
  title_arrives: titleArrives,
  title_stands: titleStands,
  padlock,
  construction,
  building_grown: levelUp,
  gem,
  chosen_tile: chosenTile,
  appearance,
  blow,
  duel_star: duelStar,
  climbers,
  star_locked: lockedStar,
  star_waiting: waitingStar,
  star_lit: litStar,
  star_lighting_up: lightingUp,
  star_stone: starStone,
  star_appears: starAppears,
  banner_opens: bannerOpens,
  level_stands: levelStands,
  general_light: generalLight,
  task_done: taskDone,
  prize_won: prizeWon,
  chest_opens: chestOpens,
  chest_shines: chestShines,
  equipment_flash: equipmentFlash,
  orange_glow: orangeGlow,
  purple_glow: purpleGlow,
  crank,
  reel_stops: reelStops,
};

export const recipes = {
  ...family(plain, (draw) => recipe(null, draw)),
  building: recipe(null, building, { site: choice(buildings) }),
  soldier: recipe(null, soldier, {
    arm: choice(arms), tier: whole(1, 6), side: choice(sides, 'attacker'),
  }),
};
