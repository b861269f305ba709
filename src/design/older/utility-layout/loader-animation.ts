const ringCount = 4
const frames = 90
const purple = [0.74, 0.56, 0.92, 1]

const fixed = (k: unknown) => ({ a: 0, k })

/** From one value to the other at an even pace. */
const moving = (from: number[], to: number[]) => ({
  a: 1,
  k: [
    { t: 0, s: from, o: { x: 0, y: 0 }, i: { x: 1, y: 1 } },
    { t: frames, s: to },
  ],
})

/** Each ring grows into the next, so that the end meets the beginning. */
function createRing(index: number) {
  const grown = (step: number) => [(100 * step) / ringCount, (100 * step) / ringCount]
  const faded = (step: number) => [100 * (1 - step / ringCount)]
  return {
    ty: 4,
    ip: 0,
    op: frames,
    st: 0,
    ks: {
      o: moving(faded(index), faded(index + 1)),
      r: fixed(0),
      p: fixed([800, 800]),
      a: fixed([0, 0]),
      s: moving(grown(index), grown(index + 1)),
    },
    shapes: [
      { ty: 'el', p: fixed([0, 0]), s: fixed([1600, 1600]) },
      { ty: 'st', c: fixed(purple), o: fixed(100), w: fixed(8) },
    ],
  }
}

/** Rings that rise from the corner to which the player keeps them. */
export const loaderAnimation = {
  v: '5.7.0',
  fr: 30,
  ip: 0,
  op: frames,
  w: 800,
  h: 800,
  assets: [],
  layers: Array.from({ length: ringCount }, (_, index) => createRing(index)),
}
