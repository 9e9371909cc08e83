// Every frame animation of the game, as animations.txt tells it: path of the model, recipe and arguments.

import { svgDocument } from './drawings/svg.js';
import { recipes } from './motion/recipes.js';
import { readRecipe, readTable } from './table.js';

function readModel(words, path) {
  const { recipe, given } = readRecipe(recipes, words);
  return { path, actions: recipe.draw(given) };
}

export const readModels = (text) => [...readTable('animations.txt', readModel, text).values()];

/** The pictures that models show, each once. All sheets share one name space. */
export function picturesOf(models) {
  const tiles = models.flatMap(({ actions }) => Object.values(actions).flat(2));
  const pictures = new Map();
  for (const { sheet, name, frame, drawing } of new Set(tiles.map(({ picture }) => picture))) {
    const path = `${sheet}.sheet/${name}`;
    const svg = svgDocument(frame, drawing);
    const namesake = pictures.get(name);
    if (namesake && (namesake.path !== path || namesake.svg !== svg)) {
      throw new Error(`Two different pictures are named ${name}`);
    }
    pictures.set(name, { path, name, size: frame.slice(2), svg });
  }
  return [...pictures.values()];
}
