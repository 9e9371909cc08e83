// Cloth in the wind, drawn in upright strips: a strip that turns to the light is lighter.

import { dim, lit } from '../drawings/palette.js';
import { area } from '../drawings/svg.js';
import { takeFlags } from '../motion/flags.js';
import { moved } from './stage.js';

/**
 * A cloth that hangs on a pole at its left edge and blows to the right. Time counts waves that have passed. The
 * emblem lies on its middle. A forked one ends in two points.
 */
export function cloth({ width, height, colour, time, depth = 0.12, forked = false, emblem, strips = 44 }) {
  const heightAt = (share) =>
    Math.sin((share * 1.15 - time) * 2 * Math.PI) * height * depth * Math.min(1, share * 1.6) +
    share * height * 0.06;
  const slopeAt = (share) => (heightAt(share + 0.02) - heightAt(share - 0.02)) / (0.04 * width);
  const cut = (share) => (forked ? Math.max(0, share - 0.72) * width * 0.55 : 0);

  const pieces = Array.from({ length: strips }, (_, index) => {
    const [from, to] = [index / strips, (index + 1) / strips];
    const [left, right] = [from * width, to * width + (index < strips - 1 ? 0.6 : 0)];
    const [upper, lower] = [heightAt(from), heightAt(to)];
    const slope = slopeAt((from + to) / 2);
    const tone = slope < 0 ? lit(colour, Math.min(0.4, -slope * 0.9)) : dim(colour, Math.min(0.45, slope));
    const middle = height / 2;
    return area(
      `M${left} ${upper}L${right} ${lower}V${lower + middle - cut(to)}L${left} ${upper + middle - cut(from)}Z` +
        `M${left} ${upper + middle + cut(from)}L${right} ${lower + middle + cut(to)}V${lower + height}L${left} ${upper + height}Z`,
      tone,
      tone,
      0.5,
    );
  });
  const at = forked ? 0.4 : 0.5;
  return [
    pieces,
    emblem &&
      `<g transform="matrix(1 ${slopeAt(at).toFixed(4)} 0 1 ${at * width} ${(heightAt(at) + height / 2).toFixed(3)})">${emblem.flat(9).join('')}</g>`,
  ];
}

/** A drawing whose flags wave. It gives a function of the time. */
export function waving(drawing) {
  const { rest, flags } = takeFlags(drawing);
  return (time) => [
    rest,
    flags.map(({ x, y, size, colour }, index) =>
      moved(
        { x, y, size },
        cloth({
          width: 21,
          height: 11,
          colour,
          time: time + index * 0.3,
          depth: 0.2,
          forked: true,
          strips: 9,
        }),
      ),
    ),
  ];
}
