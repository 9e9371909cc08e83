// The kinds of arguments that a recipe can take. Their read() turns a word into what the drawing needs.

import { iconKinds } from './drawings/icons.js';
import { pick } from './words.js';

/** One of the names in a table. The drawing gets what the table holds under that name. */
export const choice = (options, fallback) => ({ fallback, read: (word) => pick(options, word) });

export const whole = (least, most, fallback) => ({
  fallback,
  read(word) {
    const number = Number(word);
    if (!Number.isInteger(number) || number < least || number > most) {
      throw new Error(`"${word}" is no whole number from ${least} to ${most}`);
    }
    return number;
  },
});

/** An icon with its kind, such as emoji:bread, glyph:castle or steel:gauntlet. */
export const anyIcon = {
  read(word) {
    const [kind, name = ''] = word.split(':');
    return pick(iconKinds, kind)(name);
  },
};
