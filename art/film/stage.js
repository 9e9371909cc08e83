// Where the film plays: its frame, the camera that looks at it, and how things move before it.

import { join, rectangle } from '../drawings/svg.js';

// Every screen shows this part, so all that matters lies in it. The frame is larger, since a long phone shows more
// above and below, and a tablet more at the sides.
const [width, height] = [720, 1280];
export const frame = [-120, -160, 960, 1600];

/** One colour all over the picture. */
export const overAll = (colour) => rectangle(...frame, colour);

const short = (number) => Number(number.toFixed(4));

/** Drawings moved as one. The numbers are precise enough that no movement looks jerky. */
export function moved(
  { x = 0, y = 0, turn = 0, size: whole = 1, wide = whole, high = whole, opacity = 1 },
  ...drawings
) {
  if (opacity <= 0.004 || wide === 0 || high === 0) return '';
  const transform = [
    `translate(${short(x)} ${short(y)})`,
    turn !== 0 && `rotate(${short(turn)})`,
    (wide !== 1 || high !== 1) && `scale(${short(wide)} ${short(high)})`,
  ]
    .filter(Boolean)
    .join(' ');
  const glass = opacity < 1 ? ` opacity="${short(opacity)}"` : '';
  return `<g transform="${transform}"${glass}>${join(drawings)}</g>`;
}

/** Drawings at x, y on something that falls by a share of its width to the right. */
export const slanted = (x, y, slope, ...drawings) =>
  `<g transform="matrix(1 ${short(slope)} 0 1 ${short(x)} ${short(y)})">${join(drawings)}</g>`;

/**
 * A camera that has gone x to the right and y down, and come nearer by zoom. It gives a function for layers:
 * one at depth 0 is as far as the sky, one at depth 1 moves with the camera, nearer ones outrun it.
 */
export const camera =
  ({ x = 0, y = 0, zoom = 1, eye = [width / 2, height / 2] }) =>
  (depth, ...drawings) => {
    const scale = 1 + (zoom - 1) * depth;
    return moved(
      { x: eye[0] - (eye[0] + x * depth) * scale, y: eye[1] - (eye[1] + y * depth) * scale, size: scale },
      drawings,
    );
  };
