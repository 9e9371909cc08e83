#!/usr/bin/env node
// Draws pictures.txt and animations.txt: SVG files, and the models that move them.

import { command } from './command.js';
import { drawnFiles } from './drawn.js';
import { strangers, writeTexts } from './output.js';

command('node draw.js OUT', {}, (out) => {
  const files = drawnFiles();
  const written = writeTexts(out, files);
  console.log(`${files.length} files: ${written} written, ${files.length - written} unchanged.`);
  for (const path of strangers(out, files.map(([path]) => path))) console.log(`${path} stands in no table`);
});
