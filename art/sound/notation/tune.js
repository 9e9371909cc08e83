// Tunes: settings, and sections in which every player has a line of bars.

import { explained, pick } from '../../words.js';
import { ensemble } from '../instruments/ensemble.js';
import { barsOf, wordsOf } from './bars.js';
import { chordOf, pitchOfString } from './chords.js';
import { frequencyOf, pitchOf } from './pitch.js';

/** { settings, sections }; a section has the bars of its players, and those of the chords, by their names. */
function partsOf(text) {
  const settings = {};
  const sections = {};
  let [section, ownLines] = [];
  for (const line of text.split('\n').filter((each) => !/^\s*(#|$)/.test(each))) {
    const [, heading, model] = line.match(/^(\w[\w ]*?)(?:, like (\w[\w ]*))?:$/) ?? [];
    const [, name, rest] = line.match(/^\s*(\w+)\s+(.*)$/) ?? [];
    if (heading) {
      section = sections[heading] = model ? { ...pick(sections, model) } : {};
      ownLines = new Set();
    } else if (!section) {
      settings[name] = rest;
    } else {
      section[name] = [...(ownLines.has(name) ? section[name] : []), ...barsOf(rest)];
      ownLines.add(name);
    }
  }
  return { settings, sections };
}

/** Bars for a whole section: short lines begin again. */
function filling(bars, count) {
  if (count % bars.length) throw new Error(`${bars.length} bars do not fill ${count}`);
  return Array.from({ length: count }, (_, index) => bars[index % bars.length]);
}

/** What a word means to a player: the name of a stroke, the number of a string, or a note. */
function toneOf(word, chord, { octave, strings, strokes }) {
  if (strokes) return { frequency: pick(strokes, word) };
  const isString = /^\d$/.test(word);
  if (isString && !(strings && chord)) throw new Error(`${word} needs strings and a chord`);
  const pitch = isString ? pitchOfString(Number(word), chord, strings) : pitchOf(word, octave);
  return { pitch, frequency: frequencyOf(pitch) };
}

/** The notes of every player, with times in bars. Tones that sound at a time are for different hands. */
function notesOf({ chords = ['.'], ...lines }, count) {
  const harmony = wordsOf(filling(chords, count), (name) => [name])
    .map(({ at, word }) => ({ at, chord: chordOf(word) }));
  const chordAt = (time) => harmony.findLast(({ at }) => at <= time + 1e-9)?.chord;
  return Object.entries(lines).map(([name, bars]) => explained(name, () => {
    const player = pick(ensemble, name);
    const notes = wordsOf(filling(bars, count)).flatMap(({ at, length, word }) =>
      word.split('+').map((each, hand) => ({ at, length, hand, ...toneOf(each, chordAt(at), player) })));
    return [name, notes];
  }));
}

/**
 * How long a tune is, and the notes of every player, in seconds. Its sections come in the given order, or in
 * the one that the tune itself tells.
 */
export function readTune(text, order) {
  const { settings: { tempo, beats, play = '(nothing)' }, sections } = partsOf(text);
  const bar = (60 * beats) / tempo;
  const players = new Map();
  let start = 0;
  for (const name of order ?? play.split(', ')) {
    const section = pick(sections, name);
    const count = Math.max(...Object.values(section).map(({ length }) => length));
    for (const [player, notes] of explained(name, () => notesOf(section, count))) {
      players.set(player, [...(players.get(player) ?? []), ...notes.map((note) => ({
        ...note, at: (start + note.at) * bar, length: note.length * bar, isFirst: note.at % 1 < 1e-9,
      }))]);
    }
    start += count;
  }
  return { seconds: start * bar, players };
}
