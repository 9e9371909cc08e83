// Land as one sees it from a hill: ranges behind each other, and a river that comes out of the distance.

import { randomNumbers } from '../drawings/backgrounds/scenery.js';
import { fade, paper } from '../drawings/palette.js';
import { area, line, place, through } from '../drawings/svg.js';

const [left, right, step] = [-240, 960, 12];

/** A range whose upper edge lies where heightAt(x) says, painted down to a foot. */
export function range(heightAt, colour, foot = 1500) {
  const count = (right - left) / step;
  const edge = Array.from({ length: count + 1 }, (_, index) => [
    left + index * step,
    heightAt(left + index * step),
  ]);
  return area(`${through(edge)}V${foot}H${left}Z`, colour);
}

/** The heights of mountains through points [x, y], in the form that range() takes. */
export const peaks = (points) => (x) => {
  const after = points.findIndex(([place]) => place > x);
  const [[fromX, fromY], [toX, toY]] = [points[after - 1], points[after]];
  return fromY + ((toY - fromY) * (x - fromX)) / (toX - fromX);
};

/** Things that stand along the edge of a range, between two places. They come in sizes from least to most. */
export function along(heightAt, drawings, { seed, count, from = left, to = right, least, most, sink = 4 }) {
  const random = randomNumbers(seed * 7919);
  random(); // the first one hardly depends on the seed
  return Array.from({ length: count }, (_, index) => {
    const x = from + ((index + random()) / count) * (to - from);
    const size = least + random() * (most - least);
    return {
      y: heightAt(x) + sink * random(),
      x,
      size,
      drawing: drawings[Math.floor(random() * drawings.length)],
    };
  })
    .sort((first, second) => first.y - second.y)
    .map(({ x, y, size, drawing }) => place(x, y, drawing, size));
}

/**
 * Groves on a plain that reaches from the horizon to the viewer: trees stand in clumps, and grow as they come
 * nearer. sizeAt(y) says how large they are there.
 */
export function groves(drawings, { seed, clumps, top, bottom, sizeAt, isFree }) {
  const random = randomNumbers(seed * 7919);
  random();
  const trees = [];
  for (let clump = 0; clump < clumps; clump++) {
    const y = top + (bottom - top) * random() ** 1.7;
    const x = left + random() * (right - left);
    const count = 2 + Math.floor(random() * 5);
    for (let index = 0; index < count; index++) {
      const [treeX, treeY] = [x + (random() - 0.5) * 90 * sizeAt(y), y + (random() - 0.5) * 34 * sizeAt(y)];
      const drawing = drawings[Math.floor(random() * drawings.length)];
      const size = sizeAt(treeY) * (0.8 + random() * 0.4);
      if (isFree(treeX, treeY, size)) trees.push({ y: treeY, drawing: place(treeX, treeY, drawing, size) });
    }
  }
  return trees.sort((first, second) => first.y - second.y).map(({ drawing }) => drawing);
}

/** The place on a soft line through points [x, y, ...], each a whole number along the way. */
function between(points, way) {
  const index = Math.min(points.length - 2, Math.floor(way));
  const share = way - index;
  const [before, start, end, after] = [-1, 0, 1, 2].map(
    (offset) => points[Math.min(points.length - 1, Math.max(0, index + offset))],
  );
  return start.map((value, axis) => {
    const [a, b, c] = [before[axis], end[axis], after[axis]];
    return (
      0.5 *
      (2 * value +
        (b - a) * share +
        (2 * a - 5 * value + 4 * b - c) * share ** 2 +
        (3 * value - a - 3 * b + c) * share ** 3)
    );
  });
}

/** Water along points [x, y, half width], wider by so much as its banks want. */
export function river(points, colour, wider = 0) {
  const samples = Array.from({ length: (points.length - 1) * 8 + 1 }, (_, index) =>
    between(points, index / 8),
  );
  const bank = (side) => samples.map(([x, y, half]) => [x + side * half * (1 + wider), y]);
  return area(`${through([...bank(-1), ...bank(1).reverse()])}Z`, colour);
}

/** Whether a place is dry, and that far from the river. */
export const isDry = (points) => {
  const samples = Array.from({ length: (points.length - 1) * 6 }, (_, index) => between(points, index / 6));
  return (x, y, distance) =>
    samples.every(
      ([middle, height, half]) =>
        Math.abs(height - y) > 14 + half / 3 || Math.abs(middle - x) > half + distance,
    );
};

/** Light on the ripples of a river. It drifts down and comes again; time counts rounds. */
export function glitter(points, time, { count, seed, strength = 0.8, colour = paper[50] }) {
  const random = randomNumbers(seed * 7919);
  random();
  return Array.from({ length: count }, () => {
    const [start, side, phase] = [random(), random() * 1.5 - 0.75, random()];
    const age = (time + phase) % 1;
    const [x, y, half] = between(points, (start * 0.92 + age * 0.06) * (points.length - 1));
    const long = half * (0.1 + start * 0.06);
    const shine = Math.sin(age * Math.PI) * strength;
    return line(`M${x + side * half - long} ${y}h${2 * long}`, fade(colour, shine), Math.max(1, half / 26));
  });
}
