#!/usr/bin/env node
// Puts screens together as the game does, with everything in its place: OUT/proof/*.png.

import { svgDocument } from './drawings/svg.js';
import { command } from './command.js';
import { writeView } from './output.js';
import { innerCity } from './proof/inner-city.js';
import { outerCity } from './proof/outer-city.js';
import { startScreens } from './proof/start-screens.js';
import { worldMap } from './proof/world-map.js';

const usage = `node proof.js OUT
OUT is the folder that draw.js has filled.`;

const boardOf = ({ size, drawing }) => svgDocument([0, 0, ...size], drawing);

command(usage, {}, async (out) => {
  for (const [name, svg] of Object.entries({
    start_screens: startScreens(out),
    inner_city: boardOf(innerCity()),
    outer_city: boardOf(outerCity()),
    world_map: boardOf(worldMap()),
  })) {
    await writeView(out, `proof/${name}.png`, svg);
    console.log(`${out}/proof/${name}.png`);
  }
});
