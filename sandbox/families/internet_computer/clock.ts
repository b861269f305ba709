/** The network's own clock. A computer may be ahead of it, or behind. */
export const clock = {
  difference: 0,
  /** Milliseconds after which the index has read a block. */
  indexDelay: 3000,
}

/** Milliseconds. */
export const getNetworkTime = (): number => Date.now() + clock.difference
