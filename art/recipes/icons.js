// Icons and badges.

import { anyIcon, choice, whole } from '../arguments.js';
import { letters, qualityLetter } from '../drawings/badges/quality-letter.js';
import { title } from '../drawings/badges/title.js';
import { vip, vipPack } from '../drawings/badges/vip.js';
import { countries, countryFlag } from '../drawings/flag.js';
import { crest, disc, discColours, emptySigns, emptySlot, slot } from '../drawings/icon-bases.js';
import { emoji } from '../drawings/icons.js';
import { quality, rose } from '../drawings/palette.js';
import { stars } from '../drawings/stars.js';
import { place, scaled } from '../drawings/svg.js';
import { giant, hides } from '../drawings/world/boss.js';
import { recipe } from './recipe.js';

const iconFrame = [0, 0, 64, 64];
const ofQuality = choice(quality, 'white');
const foe = { light: rose[300], face: rose[500], rim: rose[700] };
const companion = { fallback: null, read: (word) => word && anyIcon.read(word) };

export const icons = {
  emoji: recipe(iconFrame, ({ name: icon }) => scaled(2, icon()), { name: { read: emoji } }),
  disc: recipe(iconFrame, disc, { icon: anyIcon, colour: choice(discColours, 'ink'), beside: companion }),
  giant_disc: recipe(iconFrame, () =>
    disc({ icon: () => place(16, 27, giant(hides.plum), 0.27), colour: discColours.ink })),
  crest: recipe(iconFrame, crest, { icon: anyIcon, quality: choice({ ...quality, foe }, 'white') }),
  slot: recipe(iconFrame, slot, {
    icon: anyIcon, quality: ofQuality, copies: whole(1, 5, 1), beside: companion,
  }),
  empty_slot: recipe(iconFrame, emptySlot, { sign: choice(emptySigns) }),
  flag: recipe([0, 0, 80, 54], countryFlag, { country: choice(countries) }),

  title: recipe([-3, -4.5, 70, 70], title, { number: whole(1, 20) }),
  vip: recipe([-1, -2.4, 62, 29], vip, { level: whole(0, 14) }),
  vip_pack: recipe(iconFrame, vipPack, { level: whole(1, 14) }),
  star: recipe([0, 0, 40, 40], ({ kind }) => kind(), { kind: choice(stars) }),
  quality_letter: recipe([-4, -4, 72, 72], qualityLetter, { letter: choice(letters) }),
};
