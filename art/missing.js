#!/usr/bin/env node
// Compares what is made with the inventories of what the game names, and lists what is missing or does not fit.

import { readFileSync } from 'node:fs';
import { picturesOf, readModels } from './animations.js';
import { everyPath } from './families.js';
import { readPictures } from './pictures.js';
import { readSounds } from './sound/sounds.js';

const models = readModels();
const pictures = new Map(
  [...readPictures(), ...picturesOf(models)].map(({ path, size }) => [path, size.join('x')]),
);
const sheetsOf = new Map(models.map(({ path, actions }) =>
  [path, new Set(Object.values(actions).flat(2).map(({ picture }) => picture.sheet))]));
const sounds = readSounds();

/**
 * Frames of a sheet lie in the folder of their sheet, or are files of their own where the sheet is free.
 * A path without an ending means a .png file.
 */
function filesOf({ path, kind }) {
  const sheet = kind.match(/in sheet (\S+)/)?.[1];
  return everyPath(path)
    .map((name) => (/\.\w+$/.test(name) ? name : `${name}.png`))
    .map((name) => {
      const frame = `${sheet}.sheet/${name}`;
      return sheet && (pictures.has(frame) || !/free/.test(kind)) ? frame : name;
    });
}

/** Rules, videos, sheets as such and optional pictures aren't checked. */
const isWanted = ({ path, kind, shows }) =>
  /^(file|frame)/.test(kind) && !/video/.test(kind) && !/[<>]/.test(path) && !/optional/.test(shows);

function faultsOfPicture(path, sizes) {
  if (!pictures.has(path)) return [`missing  ${path}`];
  const size = pictures.get(path);
  return sizes.includes(size) ? [] : [`size     ${path} is ${size}, not ${sizes}`];
}

function faultsOfModel(path, sheets) {
  if (!sheetsOf.has(path)) return [`missing  ${path}`];
  const others = [...sheetsOf.get(path)].filter((sheet) => !sheets.includes(sheet));
  return others.map((sheet) => `sheet    ${path} shows pictures of ${sheet}`);
}

function check(row) {
  if (row.model) {
    const sheets = row.sheets.split(',');
    return everyPath(row.model).map((path) => faultsOfModel(path, sheets));
  }
  if (row.plays) return [sounds.has(row.path) ? [] : [`missing  ${row.path}`]];
  if (!isWanted(row)) return [];
  const sizes = row.size.match(/\d+x~?\d+/g)?.map((size) => size.replace('~', '')) ?? [];
  return filesOf(row).map((path) => faultsOfPicture(path, sizes));
}

function readInventory(name) {
  const text = readFileSync(new URL(`inventory/${name}.tsv`, import.meta.url), 'utf8');
  const [names, ...rows] = text.trimEnd().split('\n').map((line) => line.split('\t'));
  return rows.map((cells) => Object.fromEntries(names.map((column, index) => [column, cells[index] ?? ''])));
}

for (const name of ['pictures', 'animations', 'sounds']) {
  const checked = readInventory(name).flatMap(check);
  const faults = checked.flat();
  faults.forEach((fault) => console.log(fault));
  console.log(`${checked.length} ${name} named, ${faults.length} missing or unfit.`);
  if (faults.length > 0) process.exitCode = 1;
}
