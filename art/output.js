// Files as the programs leave them: written only when something has changed.

import { execFile } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { promisify } from 'node:util';

const run = promisify(execFile);

/** The game knows a picture as the PNG that its build makes of the SVG. */
export const svgOf = (path) => path.replace(/png$/, 'svg');

const textOf = (file) => (existsSync(file) ? readFileSync(file, 'utf8') : '');

/** Writes every [path, text] that is new, and tells how many were. */
export function writeTexts(out, texts) {
  const changed = texts.filter(([path, text]) => textOf(join(out, path)) !== text);
  for (const [path, text] of changed) {
    mkdirSync(dirname(join(out, path)), { recursive: true });
    writeFileSync(join(out, path), text);
  }
  return changed.length;
}

/** The SVG files of a folder that are none of these paths. */
export function strangers(out, paths) {
  const known = new Set(paths);
  return readdirSync(out, { recursive: true }).filter((path) => path.endsWith('.svg') && !known.has(path));
}

/** Does the work for every item, for as many items at a time as there are cores, or as `atOnce` says. */
export async function together(items, work, atOnce = availableParallelism()) {
  const queue = items.values();
  const worker = async () => {
    for (const item of queue) await work(item);
  };
  await Promise.all(Array.from({ length: atOnce }, worker));
}

/** Bakes an SVG that is only looked at. It may show the pictures that lie in the folder. */
export async function writeView(out, path, svg, ...options) {
  const svgFile = join(out, `${basename(path)}.svg`); // not deeper, as an SVG can only show files below its own folder
  mkdirSync(dirname(join(out, path)), { recursive: true });
  writeFileSync(svgFile, svg);
  await run('rsvg-convert', [...options, '--output', join(out, path), svgFile]);
  rmSync(svgFile);
}
