// The start-up and the login screen, on short, usual and long phones.

import { picturesOf, readModels } from '../animations.js';
import { imagesOf, readActions } from '../motion/view.js';
import { svgOf } from '../output.js';

const width = 640;
const heights = [853, 960, 1422];
const gap = 20;

const at = (x, y, drawing) => `<g transform="translate(${x} ${y})">${drawing}</g>`;

const picture = (path, x, y, [wide, high]) =>
  `<image href="${svgOf(path)}" x="${x}" y="${y}" width="${wide}" height="${high}"/>`;

export function startScreens(out) {
  const files = new Map(picturesOf(readModels()).map(({ name, path }) => [name, svgOf(path)]));
  const frameOf = (model, step = 0) => {
    const [frames] = Object.values(readActions(out, `animation/login/anim_${model}.xml`));
    return imagesOf(frames.at(step), files);
  };

  const loaded = 0.64;
  const starting = (height) => [
    picture('animation/login/login1.sheet/0825loading960/login21.png', 0, 0, [width, 1136]),
    at(width / 2, height / 2, frameOf('loginmiddle2')),
    at(0, height, frameOf('loginfront')),
    at(width / 2, height - 150, frameOf('loginloading', loaded * 150)),
    at(30 + loaded * 580, height - 150, frameOf('loginbarstar')),
  ];
  const login = (height) => [
    frameOf('loginbg'),
    at(width / 2, height / 2, frameOf('loginmiddle2')),
    at(0, height, frameOf('loginfront')),
    at(width / 2, 150, frameOf('title2')),
  ];

  const screens = heights.flatMap((height) => [starting, login].map((screen) => ({ height, screen })));
  const drawn = screens.map(({ height, screen }, index) =>
    `<svg x="${index * (width + gap)}" width="${width}" height="${height}">${screen(height).join('')}</svg>`);
  const [wide, high] = [screens.length * (width + gap) - gap, Math.max(...heights)];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}">${drawn.join('')}</svg>`;
}
