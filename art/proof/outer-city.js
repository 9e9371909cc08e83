import { cityPicture, plotPicture, plots, size } from '../drawings/backgrounds/outer-city/plan.js';
import { place } from '../drawings/svg.js';
import { recipes } from '../recipes.js';
import { title } from './plates.js';

const kinds = [['sawmill', 'Sawmill'], ['quarry', 'Quarry'], ['mine', 'Mine']];

/** A picture whose upper left corner is at x, y. */
const pictureAt = ([x, y], { frame: [left, top], draw }) => place(x - left, y - top, draw());

export function outerCity() {
  // The game lays the plots from the highest number down, whatever lies in front.
  const worked = [...plots].reverse().map((plot, index) => {
    const [kind, name] = plot.id < 200 ? ['farm', 'Farm'] : kinds[index % 3];
    const isEmpty = plot.id > 200 && index % 6 === 4;
    const [x, y] = plot.corner;
    return {
      picture: pictureAt(plot.corner, recipes.plot[isEmpty ? 'empty' : kind]),
      title: !isEmpty && title(x + 33, y + plotPicture.size[1] - 40, name, 3 + (index % 9)),
    };
  });
  return {
    size,
    drawing: [
      recipes.background.outer_city.draw(),
      worked.map(({ picture }) => picture),
      pictureAt(cityPicture.corner, recipes.plot.city),
      worked.map((plot) => plot.title),
    ],
  };
}
