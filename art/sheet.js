#!/usr/bin/env node
// Lays all drawn pictures out by folder: OUT/sheet.html and, where chromium is installed, OUT/sheet.png.

import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, dirname, join, resolve } from 'node:path';
import { board, ink } from './drawings/palette.js';
import { command } from './command.js';
import { svgOf } from './output.js';
import { readPictures } from './pictures.js';

const sheetWidth = 1800;
const gap = 14;
const captionHeight = 18;

/** Pictures are shown in the size they have in the game. Nine-slices are stretched, backgrounds shrunk. */
function shownSize({ size: [width, height], insets }) {
  if (insets && width < 200) return [width + 70, height + 20];
  const scale = Math.min(1, 420 / width);
  return [width * scale, height * scale];
}

function figureOf({ path, insets, size }) {
  const source = svgOf(path);
  const name = basename(path, '.png');
  const [width, height] = shownSize({ insets, size });
  const figureWidth = Math.max(width, name.length * 6.5);
  const box = `width:${width}px;height:${height}px`;
  let picture = `<img src="${source}" style="${box}">`;
  if (insets) {
    const image = `border-image:url(${source}) ${insets.join(' ')} fill`;
    picture = `<i style="${box};${image};border-width:${insets.join('px ')}px"></i>`;
  }
  return {
    width: figureWidth,
    height: height + captionHeight,
    tag: `<figure style="width:${figureWidth}px">${picture}${name}</figure>`,
  };
}

/** Breaks figures into rows, each with the height of its tallest figure. */
function rowsOf(figures) {
  const rows = [];
  let room = 0;
  for (const figure of figures) {
    if (figure.width > room) {
      rows.push({ height: 0, tags: [] });
      room = sheetWidth - gap;
    }
    const row = rows.at(-1);
    row.tags.push(figure.tag);
    row.height = Math.max(row.height, figure.height);
    room -= figure.width + gap;
  }
  return rows;
}

const style = `
  body { margin: 0; background: ${board.grass}; color: ${ink[900]}; font: 12px/${captionHeight}px sans-serif }
  h2 { margin: 0; padding-left: ${gap}px; font-size: 18px; line-height: 36px }
  section { display: flex; align-items: flex-end; gap: ${gap}px; padding: 0 0 ${gap}px ${gap}px }
  figure { margin: 0; text-align: center }
  img, i { display: block; margin: auto; box-sizing: border-box; border-style: solid; border-width: 0 }
`;

function pageOf(pictures) {
  const folders = new Map();
  for (const picture of pictures) {
    const folder = dirname(picture.path);
    folders.set(folder, [...(folders.get(folder) ?? []), figureOf(picture)]);
  }
  const tags = [];
  let height = 0;
  for (const [folder, figures] of folders) {
    const rows = rowsOf(figures);
    const ground = folder === 'ui/star' ? ink[600] : board.grass; // stars belong on the night sky
    tags.push(`<h2>${folder}</h2><div style="background:${ground}">`);
    tags.push(...rows.map((row) => `<section>${row.tags.join('')}</section>`), '</div>');
    height += 36 + rows.reduce((sum, row) => sum + row.height + gap, 0);
  }
  const html = `<!doctype html><meta charset="utf-8"><title>Pictures</title><style>${style}</style>`;
  return { html: `${html}\n${tags.join('\n')}\n`, height: Math.ceil(height) };
}

function photograph(page, height, pngFile) {
  const profile = mkdtempSync(join(tmpdir(), 'sheet-'));
  const { status } = spawnSync('chromium', [
    '--headless', '--no-sandbox', '--disable-gpu', '--hide-scrollbars', '--allow-file-access-from-files',
    `--user-data-dir=${profile}`, `--window-size=${sheetWidth},${height}`, `--screenshot=${pngFile}`, page,
  ]);
  rmSync(profile, { recursive: true, force: true });
  return status === 0;
}

const usage = `node sheet.js OUT
OUT is the folder that draw.js has filled.`;

command(usage, {}, (out) => {
  const pictures = readPictures();
  const { html, height } = pageOf(pictures);
  const page = resolve(out, 'sheet.html');
  const pngFile = resolve(out, 'sheet.png');
  writeFileSync(page, html);
  const sheet = photograph(page, height, pngFile) ? pngFile : `${page} (its PNG needs chromium)`;
  console.log(`${pictures.length} pictures on ${sheet}`);
});
