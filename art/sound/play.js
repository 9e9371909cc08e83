#!/usr/bin/env node
// Plays sounds.txt into files.

import { execFile } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { command } from '../command.js';
import { readSounds } from './sounds.js';

const usage = `node play.js [--only PATTERN] OUT
PATTERN is part of an output path; * stands for anything.`;

const run = promisify(execFile);
const playOne = fileURLToPath(new URL('play-one.js', import.meta.url));

/** Makes a sound, and tells whether that changed its file. */
async function play(path, file) {
  const part = `${file}.part`;
  mkdirSync(dirname(file), { recursive: true });
  await run(process.execPath, [playOne, path, part]).catch(({ stderr }) => {
    throw new Error(stderr.trim());
  });
  const isNew = !existsSync(file) || !readFileSync(file).equals(readFileSync(part));
  if (isNew) renameSync(part, file);
  else rmSync(part);
  return isNew;
}

command(usage, { only: '*' }, async (out, { only }) => {
  const pattern = new RegExp(only.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*'));
  const paths = [...readSounds().keys()].filter((path) => pattern.test(path));
  if (paths.length === 0) throw new Error(`No output path matches ${only}`);

  let written = 0;
  const queue = paths.values();
  const player = async () => {
    for (const path of queue) if (await play(path, join(out, path))) written++;
  };
  await Promise.all(Array.from({ length: availableParallelism() }, player));
  console.log(`${paths.length} sounds: ${written} written, ${paths.length - written} unchanged.`);
});
