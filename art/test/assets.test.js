import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import { drawnFiles } from '../drawn.js';

test('the game has what the tables draw', () => {
  const isOld = ([path, text]) => readFileSync(new URL(`../../assets/${path}`, import.meta.url), 'utf8') !== text;
  assert.deepEqual(drawnFiles().filter(isOld).map(([path]) => path), [], 'npm run assets brings it up to date');
});
