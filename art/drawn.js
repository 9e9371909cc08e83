// Every file that the tables draw, as [path, text].

import { picturesOf, readModels } from './animations.js';
import { modelFile } from './motion/files.js';
import { svgOf } from './output.js';
import { readPictures } from './pictures.js';

export function drawnFiles() {
  const models = readModels();
  const pictures = [...readPictures(), ...picturesOf(models)];
  return [
    ...pictures.map(({ path, svg }) => [svgOf(path), svg]),
    ...models.filter(({ path }) => path.endsWith('.xml')).map((model) => [model.path, modelFile(model)]),
  ];
}
