/** The rendered range of a list, and the space taken by the rows before and after it. */
export interface Sight {
  first: number;
  last: number;
  before: number;
  after: number;
}

/** Returns the rows that overlap the band between two offsets. `heights` holds each row's height, in order. */
export function rowsInSight(heights: ArrayLike<number>, top: number, bottom: number): Sight {
  const sight = { first: 0, last: 0, before: 0, after: 0 };
  let height = 0;
  for (let i = 0; i < heights.length; i++) {
    const start = height;
    height += heights[i];
    if (height <= top) {
      sight.first = i + 1;
      sight.before = height;
    }
    if (start < bottom) {
      sight.last = i + 1;
      sight.after = height;
    }
  }
  sight.after = height - sight.after;
  return sight;
}
