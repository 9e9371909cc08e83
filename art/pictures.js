// Every picture of the game, as pictures.txt tells it: output path, size, recipe and arguments.

import { svgDocument } from './drawings/svg.js';
import { recipes } from './recipes.js';
import { readRecipe, readTable } from './table.js';

/** A size is written 100 for a square, 161x100, or - for the size that the drawing has by itself. */
function readSize(word) {
  if (word === '-') return undefined;
  const [, width, height = width] = word.match(/^(\d+)(?:x(\d+))?$/) ?? [];
  if (!width) throw new Error(`"${word}" is no size like 100 or 161x100`);
  return [Number(width), Number(height)];
}

function readPicture([sizeWord = '(nothing)', ...words], path) {
  if (!/^([\w-]+(\.sheet)?\/)*[\w-]+\.png$/.test(path)) throw new Error(`"${path}" is not the path of a .png file`);
  const givenSize = readSize(sizeWord);
  const { recipe, name, given } = readRecipe(recipes, words);
  const size = givenSize ?? recipe.frame?.slice(2);
  if (!size) throw new Error(`${name} has no size by itself`);
  const svg = svgDocument(recipe.frame ?? [0, 0, ...size], recipe.draw({ room: size, ...given }), size);
  return { path, size, insets: recipe.insets, svg };
}

export const readPictures = (text) => [...readTable('pictures.txt', readPicture, text).values()];
