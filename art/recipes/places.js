// Buildings, plots and the world map.

import { choice, whole } from '../arguments.js';
import { academy } from '../drawings/buildings/academy.js';
import { allianceHall } from '../drawings/buildings/alliance-hall.js';
import { castle } from '../drawings/buildings/castle.js';
import { challengeTower } from '../drawings/buildings/challenge-tower.js';
import { foodDepot, stoneDepot, woodDepot } from '../drawings/buildings/depots.js';
import { footBarracks } from '../drawings/buildings/foot-barracks.js';
import { forge } from '../drawings/buildings/forge.js';
import { goldFactory } from '../drawings/buildings/gold-factory.js';
import { horseBarracks } from '../drawings/buildings/horse-barracks.js';
import { tavern } from '../drawings/buildings/tavern.js';
import { walledCity } from '../drawings/buildings/walled-city.js';
import { cityPicture, plotPicture, steepness } from '../drawings/backgrounds/outer-city/plan.js';
import { view } from '../drawings/icon-bases.js';
import * as marks from '../drawings/marks.js';
import * as chest from '../drawings/chest.js';
import { board, brass, mix, owner } from '../drawings/palette.js';
import * as occasions from '../drawings/occasions.js';
import { emptyPlot } from '../drawings/plots/empty.js';
import { farm, farmyard } from '../drawings/plots/farm.js';
import { mine, mineYard } from '../drawings/plots/mine.js';
import { quarry, quarryYard } from '../drawings/plots/quarry.js';
import { sawmill, sawmillYard } from '../drawings/plots/sawmill.js';
import { transformed } from '../drawings/svg.js';
import { boss, giantOnGround, hides } from '../drawings/world/boss.js';
import { city, citySizes } from '../drawings/world/city.js';
import { groundCover, plants } from '../drawings/world/decorations.js';
import * as points from '../drawings/world/resource-points.js';
import * as terrain from '../drawings/world/terrain.js';
import { family, recipe } from './recipe.js';

const houseFrame = [-100, -124, 200, 176];
const house = (draw) => recipe(houseFrame, draw);
const byOwner = { owner: choice(owner, 'lord') };

const building = {
  castle: recipe([-140, -160, 280, 240], castle, byOwner),
  gold_factory: house(goldFactory),
  foot_barracks: house(footBarracks),
  horse_barracks: house(horseBarracks),
  alliance_hall: house(allianceHall),
  forge: house(forge),
  academy: house(academy),
  food_depot: house(foodDepot),
  wood_depot: house(woodDepot),
  stone_depot: house(stoneDepot),
  challenge_tower: recipe([-84, -158, 168, 204], challengeTower),
  tavern: house(tavern),
  ...family({ farm, sawmill, quarry, mine }, house),
};

/** The same buildings in a small landscape, seen from nearer. */
const asView = ({ frame, draw, args }) => {
  const nearer = frame === houseFrame ? [-84, -104, 168, 156] : frame;
  return recipe([0, 0, 64, 64], (given) => view(nearer, draw(given)), args);
};

// On the steep board of the outer city everything is taller. What stands there brings no ground along.
const steep = (scale, drawing, drop = 0) =>
  transformed(`translate(0 ${drop}) scale(${scale} ${scale * steepness})`, drawing);
const frameOf = ({ size, middle: [x, y] }) => [-x, -y, ...size];
const onPlot = (drawing) => recipe(frameOf(plotPicture), () => steep(1.2, drawing, 4));

const tileFrame = [-77, -93, 154, 139.3];
const level = whole(1, 3);
const ores = { iron: mix('#9A5340', board.iron, 0.3), gold: brass[500] };
const oneOf = (frame, drawings) => recipe(frame, ({ kind }) => kind(), { kind: choice(drawings) });
const numbered = (drawings) => Object.fromEntries(drawings.map((draw, index) => [index + 1, draw]));
const flags = choice(marks.flagColours);

export const places = {
  building,
  view: family(building, asView),
  chest: {
    open: recipe([-160, -230, 320, 256], () => chest.onGround(chest.open)),
    magical: recipe([-170, -226, 340, 250], chest.magical),
  },
  occasion: {
    belfry: recipe([-75, -120, 150, 165], occasions.belfry),
    caravan: recipe([-84, -85, 170, 135], occasions.caravan),
    crockery: recipe([-79, -80, 160, 125], occasions.crockery),
    gifts: recipe([-79, -80, 160, 125], occasions.gifts),
    market: recipe([-84, -100, 170, 150], occasions.market),
    picnic: recipe([-80, -64, 160, 110], occasions.picnic),
    signpost: recipe([-65, -105, 130, 145], occasions.signpost),
    throne: recipe([-84, -100, 170, 150], occasions.throne),
  },

  plot: {
    ...family({ farm: farmyard, sawmill: sawmillYard, quarry: quarryYard, mine: mineYard }, onPlot),
    empty: onPlot(emptyPlot),
    city: recipe(frameOf(cityPicture), () => steep(1, walledCity())),
  },

  world: {
    ground: recipe([-80, -60, 160, 120], terrain.ground),
    edge: oneOf([-100, -82, 200, 160], terrain.worldEdge),
    scenery: oneOf([-80, -60, 160, 120], {
      hills: terrain.mountains, lake: terrain.lake, forest: terrain.forest,
    }),
    cover: oneOf([-32, -24, 64, 48], numbered(groundCover)),
    plants: oneOf([-45, -46, 90, 80], numbered(plants)),
    landscape: oneOf([-160, -120, 320, 240], { massif: terrain.massif, lakeland: terrain.lakeland }),

    city: recipe([-93, -112, 186, 168.3], city, {
      owner: choice(owner),
      size: choice(citySizes),
    }),
    field: recipe(tileFrame, points.cropField, { level }),
    timber: recipe(tileFrame, points.timber, { level }),
    quarry: recipe(tileFrame, points.quarry, { level }),
    mine: recipe(tileFrame, points.mine, { ore: choice(ores), level }),
    gold_mine: recipe([-176, -174, 352, 264], points.goldMine),
    boss: recipe([-80, -126, 160, 185], boss, { hide: choice(hides) }),
    giant: recipe([-60, -106, 120, 120], giantOnGround, { hide: choice(hides) }),

    shield: recipe([0, 0, 147, 133], marks.shieldDome),
    name_plate: recipe([0, 0, 170, 50], marks.namePlate),
    flag: recipe([0, 0, 40, 40], marks.levelFlag, { owner: flags }),
    march: recipe([0, 0, 38, 24], marks.marchStep, { owner: flags }),
    pointer: recipe([0, 0, 24, 16], marks.marchEnd),
  },
};
