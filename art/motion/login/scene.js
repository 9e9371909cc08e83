// The scene behind the start-up and login screens, in layers that keep to different edges of the screen:
// the backdrop to the top, the castle to the middle and the trees to the bottom. So it fits every length.

import { loginCastle } from '../../drawings/backgrounds/login-castle.js';
import * as land from '../../drawings/backgrounds/login-scene.js';
import { pine } from '../../drawings/land.js';
import { fade, ink } from '../../drawings/palette.js';
import { place, rectangle, scaled, verticalGradient } from '../../drawings/svg.js';
import { bounce, during, overshoot, through, wave } from '../curves.js';
import { enlarged } from '../figures/parts.js';
import { takeFlags, waving } from '../flags.js';
import { group, loop, once, sheet, still, tile } from '../model.js';

const picture = sheet('animation/login/login0', 'login');

/** For broad soft shapes: they are drawn at half their size. */
const halved = (name, frame, drawing) =>
  picture(name, frame.map((edge) => edge / 2), scaled(0.5, drawing));
const doubled = { size: 2 };

// The start-up shows this picture by its name, before there is any model.
const backdrop = {
  ...sheet('animation/login/login1', 'backdrop')('whole', [0, 0, 640, 1136], land.backdrop),
  name: '0825loading960/login21.png',
};

/** The backdrop between two mirrored ones, for wide screens. Its origin is the upper left corner. */
export const loginBackdrop = () => ({
  normal: still([0, 1280].map((x) => tile(backdrop, x, 0, { wide: -1 })), tile(backdrop)),
});

const ground = halved('ground', [-40, 620, 720, 580], [land.castleShadow, land.road]);

const plants = picture('plants', [-40, 600, 720, 156], land.plants);

// The castle comes in three pieces, from back to front, that all stand on one spot.
const spot = [326, 636];
const castleScale = 0.9;
const draw = enlarged(castleScale, picture);
const flags = [];
const pieces = [
  ['towers', [-142, -272, 284, 256], loginCastle.slice(0, 3)],
  ['keep', [-92, -424, 184, 394], loginCastle.slice(3, 8)],
  ['walls', [-186, -206, 372, 212], loginCastle.slice(8)],
].map(([name, frame, drawing]) => {
  const taken = takeFlags(drawing);
  flags.push(...taken.flags.map((flag) => ({ ...flag, x: flag.x - spot[0], y: flag.y - spot[1] })));
  return draw(name, frame, place(-spot[0], -spot[1], taken.rest));
});
const cloths = flags.map((flag) => waving(picture, flag));
const flying = (time, unfurled) =>
  group({ x: spot[0], y: spot[1], size: castleScale }, cloths.map((cloth) => cloth(time, unfurled)));

const fromTheMiddle = (...tiles) => group({ x: -320, y: -480 }, tiles);

/** The castle is set up like the pieces of a game. */
export const castleRises = () => ({
  normal: once(64, (time) => {
    const grown = through(time, [0.62, 0], [0.86, 1, overshoot]);
    return fromTheMiddle(
      tile(ground, 0, 0, doubled),
      pieces.map((piece, index) => {
        const fall = during(time, index * 0.17, index * 0.17 + 0.42);
        return tile(piece, spot[0], spot[1] - 170 * (1 - bounce(fall)), { opacity: Math.min(1, fall * 5) });
      }),
      tile(plants, 0, 700 * (1 - grown), { high: grown }),
      flying(time - 1, during(time, 0.8, 1)),
    );
  }),
});

export const castleStands = () => ({
  normal: loop(48, (time) => fromTheMiddle(
    tile(ground, 0, 0, doubled),
    pieces.map((piece) => tile(piece, ...spot)),
    tile(plants),
    flying(time),
  )),
});

const bank = halved('banks', [-40, 740, 800, 240], land.banks);
const tree = enlarged(3.4, picture)('pine', [-15, -44, 34, 52], pine('#4B7F57'));
const dusk = picture('dusk', [0, -340, 8, 340], rectangle(
  0, -340, 8, 340,
  verticalGradient(fade(ink[800], 0), [0.8, fade(ink[800], 0.42)], fade(ink[900], 0.55)),
));

// Trees at the lower edge of the screen as [x, y, size], from back to front.
const trees = [[20, -110, 1], [622, -110, 1.06], [84, -88, 0.74], [560, -88, 0.7]];

/** Its origin is the lower left corner of the screen. */
export const foreground = () => ({
  normal: loop(70, (time) => [
    tile(bank, 0, -960, doubled),
    trees.map(([x, y, size], index) => tile(tree, x, y, { size, turn: wave(time + index * 0.13) * 0.8 })),
    tile(dusk, -40, 0, { wide: 100 }),
  ]),
});
