import { buildings, sites, size } from '../drawings/backgrounds/inner-city/plan.js';
import { owner } from '../drawings/palette.js';
import { place, translucent } from '../drawings/svg.js';
import { recipes } from '../recipes.js';
import { title } from './plates.js';

// Name and level. Those without a level are locked.
const titles = {
  Pata: ['Tower', 1],
  MFactory: ['Gold factory', 9],
  Union: ['Alliance', 6],
  Castle: ['Castle', 12],
  Academy: ['Academy', 10],
  Forge: ['Forge', 8],
  Barrack: ['Barracks', 11],
  Barrack2: ['Barracks II'],
  Depot: ['Depot', 9],
  Depot2: ['Depot II'],
};

function house([key, { drawing, scale }]) {
  const { x, y } = sites[key];
  const drawn = place(x, y, recipes.building[drawing].draw({ owner: owner.lord }), scale);
  return titles[key][1] ? drawn : translucent(0.6, drawn);
}

function titleOf([key, { space: [left, up, , height] }]) {
  return title(left + (key === 'Pata' ? 0 : 20), size[1] - up + height - 10, ...titles[key]);
}

export const innerCity = () => {
  const all = Object.entries(buildings);
  return { size, drawing: [recipes.background.inner_city.draw(), all.map(house), all.map(titleOf)] };
};
