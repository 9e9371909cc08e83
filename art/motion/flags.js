// Flags that wave. Their cloths are taken out of a drawing and come back as strips that hang on each other.

import { cloth } from '../drawings/fittings.js';
import { lit } from '../drawings/palette.js';
import { area, join } from '../drawings/svg.js';
import { polar, wave } from './curves.js';
import { tile } from './model.js';

// How a cloth of any colour looks in the text of a drawing.
const [start, ...others] = join(cloth('#000000'))
  .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  .split(/#\w{6}/);
const anyCloth = `${start}(#\\w{6})${others.join('#\\w{6}')}`;
const clothsAndGroups = new RegExp(`${anyCloth}|<g([^>]*)>|</g>`, 'g');

/** The drawing without its cloths, and where they were. */
export function takeFlags(drawing) {
  const flags = [];
  const groups = [{ x: 0, y: 0, size: 1 }];
  const rest = join(drawing).replace(clothsAndGroups, (text, colour, attributes) => {
    const { x, y, size } = groups.at(-1);
    if (colour) {
      flags.push({ x, y, size, colour });
      return '';
    }
    if (text === '</g>') {
      groups.pop();
    } else {
      const [, right = 0, down = 0] = attributes.match(/translate\((\S+) (\S+)\)/) ?? [];
      const [, scale = 1] = attributes.match(/scale\((\S+)\)/) ?? [];
      groups.push({ x: x + right * size, y: y + down * size, size: size * scale });
    }
    return text;
  });
  return { rest, flags };
}

const length = 10;
const straight = 'M-0.5 0H10.8V11H-0.5Z';
const forked = 'M-0.5 0H11L7 5.5L11 11H-0.5Z';

/** A cloth in the wind. Before it has unfurled it hangs down and can hardly be seen. */
export function waving(picture, { x, y, size, colour }) {
  const strip = (name, path, tone) =>
    picture(`flag_${colour.slice(1).toLowerCase()}_${name}`, [-1, -1, 13, 13], area(path, tone));
  const strips = [strip('cloth', straight, lit(colour, 0.12)), strip('tail', forked, colour)];

  return (time, unfurled = 1) => {
    let [right, down] = [x, y];
    return strips.map((each, index) => {
      const turn = 4 + wave(time - index * 0.28) * (7 + index * 8) + (1 - unfurled) * 70;
      const shown = tile(each, right, down, { turn, size, opacity: unfurled });
      const [alongX, alongY] = polar(turn + 90, length * size);
      right += alongX;
      down += alongY;
      return shown;
    });
  };
}
