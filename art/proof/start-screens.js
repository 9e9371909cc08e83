// The start-up and the login screen, on short, usual and long phones.

import { picturesOf, readModels } from '../animations.js';
import { imagesOf, readActions } from '../motion/view.js';
import { svgOf } from '../output.js';

const width = 640;
const heights = [853, 960, 1422, 1564];
const painted = 1136; // the land grows on longer screens
const gap = 20;

const at = (x, y, drawing, scale = 1) => `<g transform="translate(${x} ${y}) scale(${scale})">${drawing}</g>`;

export function startScreens(out) {
  const files = new Map(picturesOf(readModels()).map(({ name, path }) => [name, svgOf(path)]));
  const frameOf = (model, step = 0) => {
    const [frames] = Object.values(readActions(out, `animation/login/anim_${model}.xml`));
    return imagesOf(frames.at(step), files);
  };

  const scenery = (height) => {
    const grown = Math.max(1, height / painted);
    return [
      at((width / 2) * (1 - grown), 0, frameOf('loginbg'), grown),
      at(width / 2, height / 2, frameOf('loginmiddle2'), grown),
      at(0, height, frameOf('loginfront')),
    ];
  };
  const loaded = 0.64;
  const starting = (height) => [
    ...scenery(height),
    at(width / 2, height - 150, frameOf('loginloading', loaded * 150)),
    at(30 + loaded * 580, height - 150, frameOf('loginbarstar')),
  ];
  const login = (height) => [...scenery(height), at(width / 2, 150, frameOf('title2'))];

  const screens = heights.flatMap((height) => [starting, login].map((screen) => ({ height, screen })));
  const drawn = screens.map(({ height, screen }, index) =>
    `<svg x="${index * (width + gap)}" width="${width}" height="${height}">${screen(height).join('')}</svg>`);
  const [wide, high] = [screens.length * (width + gap) - gap, Math.max(...heights)];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}">${drawn.join('')}</svg>`;
}
