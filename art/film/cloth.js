// Cloth in the wind, drawn in upright strips: a strip that turns to the light is lighter.

import { dim, mix } from '../drawings/palette.js';
import { area, through } from '../drawings/svg.js';
import { takeFlags } from '../motion/flags.js';
import { moved, slanted } from './stage.js';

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

  // The upper and the lower half from one share of the width to another one. Each half has its own end.
  const piece = (from, to, steps) => {
    const shares = Array.from({ length: steps + 1 }, (_, index) => from + ((to - from) * index) / steps);
    const half = (upper, lower) => {
      const edge = (offset) => shares.map((share) => [share * width, heightAt(share) + offset(share)]);
      return `${through([...edge(upper), ...edge(lower).reverse()])}Z`;
    };
    return (
      half(
        () => 0,
        (share) => height / 2 - cut(share),
      ) +
      half(
        (share) => height / 2 + cut(share),
        () => height,
      )
    );
  };

  const tone = (share) => {
    const slope = slopeAt(share);
    return slope < 0
      ? mix(colour, '#FFFFFF', Math.min(0.3, -slope * 0.7))
      : dim(colour, Math.min(0.45, slope));
  };
  const folds = Array.from({ length: strips }, (_, index) =>
    area(piece(index / strips, Math.min(1, (index + 1.5) / strips), 1), tone((index + 0.5) / strips)),
  );
  const middle = forked ? 0.4 : 0.5;
  return [folds, emblem && slanted(middle * width, heightAt(middle) + height / 2, slopeAt(middle), emblem)];
}

/** A drawing whose flags wave. It gives a function of the time. */
export function waving(drawing) {
  const { rest, flags } = takeFlags(drawing);
  return (time) => [
    rest,
    flags.map(({ x, y, size, colour }, index) =>
      moved(
        { x, y, size },
        cloth({ width: 21, height: 11, colour, time: time + index * 0.3, depth: 0.2, forked: true, strips: 9 }),
      ),
    ),
  ];
}
