const SECOND = 1000

/**
 * Calls whenever so many milliseconds have passed since the latest time; without one, at once. A timer of
 * that length would stand still while the computer sleeps. Gives a function that ends it.
 */
export function repeatByClock(callback: () => void, pause: number, latest = 0): () => void {
  let calledAt = latest
  const look = () => {
    // The clock may have been set back.
    if (Math.abs(Date.now() - calledAt) < pause) return
    calledAt = Date.now()
    callback()
  }
  look()
  const timer = setInterval(look, SECOND)
  return () => clearInterval(timer)
}
