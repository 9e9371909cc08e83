// Frames as the game shows them, put together from the files that draw.js has written.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { readModelFile } from './files.js';

export const readActions = (out, path) => readModelFile(readFileSync(join(out, path), 'utf8'));

/** The images of a frame. `files` has the place of each picture in OUT, by its name. */
export const imagesOf = (tiles, files) => tiles.map((tile) => {
  const { src, width, height, bx, by, x, y, rotate = 0, coloralpha, scalex, scaley } = tile;
  const transform = `translate(${x} ${y}) rotate(${rotate}) scale(${scalex} ${scaley})`;
  return `<image href="${files.get(src)}" x="${bx}" y="${by}" width="${width}" height="${height}"` +
    ` opacity="${coloralpha / 100}" transform="${transform}"/>`;
}).join('');

/** The corners of a tile, seen from the origin of its model. */
function cornersOf({ x, y, bx, by, width, height, rotate = 0, scalex, scaley }) {
  const angle = (rotate / 180) * Math.PI;
  return [[0, 0], [1, 0], [0, 1], [1, 1]].map(([right, down]) => {
    const across = (Number(bx) + right * width) * scalex;
    const along = (Number(by) + down * height) * scaley;
    return [
      Number(x) + across * Math.cos(angle) - along * Math.sin(angle),
      Number(y) + across * Math.sin(angle) + along * Math.cos(angle),
    ];
  });
}

/** [left, top, width, height] of the origin and everything that frames show. */
export function extentOf(frames) {
  const corners = [[0, 0], ...frames.flat().flatMap(cornersOf)];
  const edges = [0, 1].map((axis) => corners.map((corner) => Math.round(corner[axis])));
  const [left, top] = edges.map((all) => all.reduce((least, each) => Math.min(least, each)));
  const [right, bottom] = edges.map((all) => all.reduce((most, each) => Math.max(most, each)));
  return [left, top, right - left, bottom - top];
}
