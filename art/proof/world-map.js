import { randomNumbers } from '../drawings/backgrounds/scenery.js';
import { ink } from '../drawings/palette.js';
import { place, transformed } from '../drawings/svg.js';
import { groundCover, plants } from '../drawings/world/decorations.js';
import { groundOf, tile } from '../drawings/world/terrain.js';
import { recipes } from '../recipes.js';
import { written } from './plates.js';

const size = [640, 960];
const { world, portrait } = recipes;

/** What a recipe draws for these words. */
const drawn = ({ draw, args }, words = {}) =>
  draw(Object.fromEntries(Object.entries(args).map(([name, { read, fallback }]) =>
    [name, read(words[name] ?? fallback)])));

// Column and row of a tile, counted from the upper left. Things stand on the lower left corner of their tile,
// at 0.8 of their size.
const onTile = ([column, row], picture, words, [width, height] = [147, 133]) => {
  const [left, top, frameWidth] = picture.frame;
  const scale = (width * 0.8) / frameWidth;
  const [x, y] = [column * tile[0], (row + 1) * tile[1] - height * 0.8];
  return place(x - left * scale, y - top * scale, drawn(picture, words), scale);
};

const flag = ([column, row], owner, level) =>
  place(column * tile[0], row * tile[1], [drawn(world.flag, { owner }), written(level, 20, 17.6, 17)]);

const named = ([column, row], name) =>
  place(column * tile[0], (row + 1) * tile[1], [
    place(-8, -28, drawn(world.name_plate), 0.8),
    written(name, 60, -9.6, 15, ink[900]),
  ]);

const cities = [
  [[2, 4], 4, 'Ravenmoor', 'blue', 24],
  [[4, 5], 3, 'Thornwick', 'red', 15],
  [[2, 9], 1, 'Elmstead', 'red', 6],
];
const points = [
  [[3, 2], 'field', 1, 'green', 12], [[0, 3], 'timber', 2, 'green', 31], [[4, 3], 'quarry', 3, 'blue', 42],
  [[1, 7], 'mine', 2, 'green', 33], [[3, 8], 'field', 3, 'green', 44],
];
const large = [0, 1, 3, 4].flatMap((column) => [[column, 0], [column, 1]]);
const taken = new Set([...large, [0, 8], ...[...cities, ...points].map(([spot]) => spot)].map(String));

/** Decorations as the game strews them: one a tile, with this chance. */
function strewn(seed, chance, drawings, isFree = () => true) {
  const random = randomNumbers(seed);
  return Array.from({ length: 60 }, (_, index) => {
    const spot = [index % 5, Math.floor(index / 5)];
    const [x, y] = spot.map((number, axis) => (number + random()) * tile[axis]);
    const draw = drawings[Math.floor(random() * drawings.length)];
    return random() < chance && isFree(spot) && place(x, y, draw());
  });
}

export function worldMap() {
  return {
    size,
    drawing: [
      groundOf([0, 0, ...size]),
      strewn(12, 0.7, groundCover),
      strewn(5, 0.66, plants, (spot) => !taken.has(String(spot))),
      place(576, 720, drawn(world.scenery, { kind: 'forest' })),
      place(192, 518, drawn(world.scenery, { kind: 'hills' })),
      onTile([0, 1], world.landscape, { kind: 'lakeland' }, [320, 240]),
      onTile([3, 1], world.gold_mine, {}, [320, 240]),
      flag([3.5, 0.5], 'green', 35),
      points.map(([spot, kind, level, owner, number]) => [
        onTile(spot, world[kind], { level, ore: 'iron' }),
        flag(spot, owner, number),
      ]),
      onTile([0, 8], world.boss, { hide: 'plum' }, [160, 200]),
      cities.map(([spot, extent, name, owner, level]) => [
        onTile(spot, world.city, { size: extent }),
        named(spot, name),
        flag(spot, owner, level),
      ]),
      onTile([2, 9], world.shield),
      transformed('translate(320 432) rotate(26)', [0, 1, 2, 3, 4, 5, 6].map((link) =>
        place(link * 38, -12, drawn(world.march, { owner: 'blue' })))),
      place(400, 410, drawn(portrait, { person: 'qishi' }), 0.8),
      place(428, 488, drawn(world.pointer)),
    ],
  };
}
