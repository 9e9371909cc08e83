#!/usr/bin/env node
// Makes the opening film: draws every picture, plays the sound and puts both into one file.

import { execFile } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { command } from '../command.js';
import { svgDocument } from '../drawings/svg.js';
import { together } from '../output.js';
import { writers } from '../sound/files.js';
import { beat, pictureAt, seconds } from './film.js';
import { sound } from './sound.js';
import { frame } from './stage.js';

const usage = `node film/make.js [--every 1] [--at-once 3] OUT
Writes OUT/video/overture.mp4, from as many pictures at a time. To look at them, --every 10 lays every tenth
side by side in OUT/video/overture.png instead.`;

const rate = 24; // pictures a second
const run = promisify(execFile);
const ffmpeg = (...options) => run('ffmpeg', ['-loglevel', 'error', '-y', ...options]);

const encoding = [
  '-c:v', 'libx264', '-preset', 'veryslow', '-tune', 'animation', '-crf', '26', '-pix_fmt', 'yuv420p', '-c:a',
  'aac', '-b:a', '112k', '-movflags', '+faststart', '-map_metadata', '-1', '-fflags', '+bitexact',
];

command(usage, { every: '1', 'at-once': '3' }, async (out, { every, 'at-once': atOnce }) => {
  const folder = mkdtempSync(join(tmpdir(), 'film-'));
  const pictures = join(folder, '%04d.png');
  const target = join(out, 'video/overture');
  mkdirSync(dirname(target), { recursive: true });
  try {
    const count = Math.floor((seconds * rate) / every);
    await together(
      Array.from({ length: count }, (_, index) => index),
      async (index) => {
        const file = join(folder, String(index).padStart(4, '0'));
        writeFileSync(`${file}.svg`, svgDocument(frame, pictureAt((index * every) / rate / beat)));
        await run('rsvg-convert', ['--output', `${file}.png`, `${file}.svg`]);
        rmSync(`${file}.svg`);
      },
      Number(atOnce),
    );

    if (every > 1) {
      const columns = 12;
      const rows = Math.ceil(count / columns);
      await ffmpeg(
        '-i',
        pictures,
        '-vf',
        `scale=240:-1,tile=${columns}x${rows}`,
        '-frames:v',
        '1',
        `${target}.png`,
      );
      console.log(`${target}.png`);
      return;
    }
    writers.wav(join(folder, 'sound.wav'), sound());
    await ffmpeg(
      '-framerate',
      String(rate),
      '-i',
      pictures,
      '-i',
      join(folder, 'sound.wav'),
      ...encoding,
      `${target}.mp4`,
    );
    console.log(`${target}.mp4`);
  } finally {
    rmSync(folder, { recursive: true });
  }
});
