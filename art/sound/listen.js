#!/usr/bin/env node
// Writes a page on which every sound can be heard.

import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { command } from '../command.js';
import { readSounds } from './sounds.js';

const row = ({ path, recipe }) => `<tr>
<td>${path}</td>
<td>${recipe.join(' ')}</td>
<td><audio src="${path}" controls preload="none"${recipe[0] === 'music' ? ' loop' : ''}></audio></td>
</tr>`;

const page = (sounds) => `<!DOCTYPE html>
<meta charset="utf-8">
<title>Sounds</title>
<style>
body { background: #F9F1DF; color: #222F4D; font: 16px sans-serif; }
td { padding: 2px 16px; }
audio { height: 32px; }
</style>
<table>
${sounds.map(row).join('\n')}
</table>
`;

command('node listen.js OUT', {}, (out) => {
  const file = join(out, 'listen.html');
  writeFileSync(file, page([...readSounds().values()]));
  console.log(file);
});
