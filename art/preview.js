#!/usr/bin/env node
// Shows the animations that draw.js has written: OUT/preview.html plays every action, OUT/preview/ has each as a strip.

import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { picturesOf, readModels } from './animations.js';
import { board, ink } from './drawings/palette.js';
import { command } from './command.js';
import { extentOf, imagesOf, readActions } from './motion/view.js';
import { svgOf, together, writeView } from './output.js';

const usage = `node preview.js [--only PART] [--cells 12] OUT
OUT is the folder that draw.js has filled. PART is part of a model's path.`;

const stripWidth = 1800;
const gap = 4;

/** Frames at even distances, side by side, each with a cross at its origin. Four at least fit into a row. */
function stripOf({ frames, extent: [left, top, width, height] }, files, cells) {
  const count = Math.min(cells, frames.length);
  const columns = Math.min(count, Math.max(4, Math.floor(stripWidth / (width + gap))));
  const images = Array.from({ length: count }, (_, cell) => {
    const step = Math.round((cell * (frames.length - 1)) / Math.max(1, count - 1));
    const x = (cell % columns) * (width + gap) - left;
    const y = Math.floor(cell / columns) * (height + gap) - top;
    const cross = `<path d="M-3 0H3M0 -3V3" stroke="${ink[900]}"/>`;
    return `<g transform="translate(${x} ${y})">${imagesOf(frames[step], files)}${cross}</g>`;
  });
  const [wide, high] = [columns * (width + gap), Math.ceil(count / columns) * (height + gap)];
  const scale = Math.min(1, stripWidth / wide);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${wide * scale}" height="${high * scale}"` +
    ` viewBox="0 0 ${wide} ${high}">${images.join('')}</svg>`;
}

// Most stand on the board. Celebrations are laid over a darkened screen.
const groundOf = (path) => (/scene|world|war|pata|login/.test(path) ? board.grass : ink[600]);

function pageOf(actions, files) {
  const player = readFileSync(new URL('motion/player.js', import.meta.url), 'utf8');
  const data = JSON.stringify({ actions, files: Object.fromEntries(files) });
  return `<!doctype html><meta charset="utf-8"><title>Animations</title><body><script>
const { actions, files } = ${data};
${player}</script>\n`;
}

command(usage, { only: '', cells: '12' }, async (out, { only, cells }) => {
  const models = readModels();
  const files = new Map(picturesOf(models).map(({ name, path }) => [name, svgOf(path)]));
  const actions = models
    .filter(({ path }) => path.endsWith('.xml') && path.includes(only))
    .flatMap(({ path }) => Object.entries(readActions(out, path)).map(([action, frames]) => {
      const name = `${path.replace(/^animation\/|\.xml$/g, '').replaceAll('/', '-')}.${action}`;
      return { name, frames, extent: extentOf(frames), ground: groundOf(path) };
    }));

  await together(actions, (action) => {
    const strip = stripOf(action, files, cells);
    return writeView(out, `preview/${action.name}.png`, strip, '--background-color', action.ground);
  });
  writeFileSync(join(out, 'preview.html'), pageOf(actions, files));
  console.log(`${actions.length} actions play in ${join(out, 'preview.html')}`);
});
