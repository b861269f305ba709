export type ScreenHolds = {
  hold(): number
  release(id: number): void
  releaseAll(): void
}

/** The screen stays on while anyone holds it. */
export function createScreenHolds(keepAwake: () => () => void): ScreenHolds {
  const releases = new Map<number, () => void>()
  let lastId = 0

  const release = (id: number) => {
    releases.get(id)?.()
    releases.delete(id)
  }
  return {
    hold() {
      releases.set(++lastId, keepAwake())
      return lastId
    },
    release,
    releaseAll: () => [...releases.keys()].forEach(release),
  }
}
