// Generals, soldiers and everyone who speaks.

import { choice, whole } from '../arguments.js';
import { letters } from '../drawings/badges/quality-letter.js';
import { generalCard, generalCardBack, generalLight } from '../drawings/general-card.js';
import * as portraits from '../drawings/portraits/index.js';
import { soldierIcon } from '../drawings/soldiers/icon.js';
import { arms } from '../drawings/soldiers/index.js';
import { readTable } from '../table.js';
import { explained, pick } from '../words.js';
import { recipe } from './recipe.js';

// The columns of people.txt after the name.
const looks = {
  skin: portraits.complexions,
  hair: portraits.haircuts,
  hairColour: portraits.hairColours,
  beard: portraits.beards,
  headgear: portraits.headgear,
  dress: portraits.dresses,
  cloth: portraits.clothColours,
  ground: portraits.grounds,
};

const readLooks = (words) =>
  Object.fromEntries(Object.entries(looks).map(([look, options], column) =>
    [look, explained(look, () => pick(options, words[column] ?? '(nothing)'))]));

const someone = { person: choice(Object.fromEntries(readTable('people.txt', readLooks))) };
const byLetter = { letter: choice(letters) };

export const people = {
  portrait: recipe([0, 0, 100, 100], ({ person }) => portraits.portrait(person), someone),
  head: recipe([16, 12, 68, 68], ({ person }) => portraits.portrait(person), someone),
  speaker: recipe([-2, -5, 104, 126.3], ({ person }) => portraits.speaker(person), someone),

  soldier_icon: recipe([0, 0, 64, 64], soldierIcon, { arm: choice(arms), tier: whole(1, 6) }),

  general_card: recipe([0, -4, 460, 600], generalCard, byLetter),
  general_card_back: recipe([0, -4, 460, 600], generalCardBack),
  general_light: recipe([0, 0, 560, 700], generalLight, byLetter),
};
