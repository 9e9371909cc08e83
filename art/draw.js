#!/usr/bin/env node
// Draws pictures.txt and animations.txt: SVG files, and the models that move them.

import { picturesOf, readModels } from './animations.js';
import { command } from './command.js';
import { modelFile } from './motion/files.js';
import { strangers, svgOf, writeTexts } from './output.js';
import { readPictures } from './pictures.js';

command('node draw.js OUT', {}, (out) => {
  const models = readModels();
  const pictures = [...readPictures(), ...picturesOf(models)].map(({ path, svg }) => [svgOf(path), svg]);
  const files = [...pictures, ...models.map((model) => [model.path, modelFile(model)])];
  const written = writeTexts(out, files);
  console.log(`${files.length} files: ${written} written, ${files.length - written} unchanged.`);
  for (const path of strangers(out, pictures.map(([path]) => path))) {
    console.log(`${path} stands in no table`);
  }
});
