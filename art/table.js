// Reads tables. On every line stand a name and words, "#" begins a remark, and braces make one line stand
// for a family.

import { readFileSync } from 'node:fs';
import { familyOf } from './families.js';
import { explained, pick } from './words.js';

const textOf = (file) => readFileSync(new URL(file, import.meta.url), 'utf8');

/** What read() makes of the words of every name, or an error that tells every faulty line. */
export function readTable(file, read, text = textOf(file)) {
  const entries = new Map();
  const faults = [];
  text.split('\n').forEach((line, index) => {
    try {
      for (const member of familyOf(line.replace(/#.*/, '').trim())) {
        const [name, ...words] = member.split(/\s+/);
        if (entries.has(name)) throw new Error(`${name} stands on an earlier line already`);
        entries.set(name, read(words, name));
      }
    } catch (error) {
      faults.push(`${file}, line ${index + 1}: ${error.message}`);
    }
  });
  if (faults.length > 0) throw new Error(faults.join('\n'));
  return entries;
}

/** The recipe that words name, its name, and the arguments that the other words give it. */
export function readRecipe(recipes, words) {
  const { recipe, name, rest } = findRecipe(recipes, words);
  return { recipe, name, given: readArguments(name, recipe.args, rest) };
}

/** Recipes lie in families: "building castle" is the castle among the buildings. */
function findRecipe(found, words, name = '') {
  if (found.draw) return { recipe: found, name, rest: words };
  const [word = '(nothing)', ...rest] = words;
  const next = explained(name || 'recipe', () => pick(found, word));
  return findRecipe(next, rest, `${name} ${word}`.trim());
}

/** Arguments are written name=value. A bare word is for the first argument that has none yet. */
function readArguments(recipe, args, words) {
  const names = Object.keys(args);
  const given = new Map();
  for (const word of words) {
    const nextName = names.find((each) => !given.has(each));
    const [, name, value] = word.match(/^(\w+)=(.*)$/) ?? [word, nextName, word];
    if (!names.includes(name)) {
      throw new Error(`${recipe} takes ${names.join(', ') || 'no arguments'}, not "${word}"`);
    }
    if (given.has(name)) throw new Error(`${recipe}: ${name} is given twice`);
    given.set(name, value);
  }
  return Object.fromEntries(names.map((name) => {
    const word = given.get(name) ?? args[name].fallback;
    if (word === undefined) throw new Error(`${recipe}: ${name} is missing`);
    return [name, explained(`${recipe}: ${name}`, () => args[name].read(word))];
  }));
}
