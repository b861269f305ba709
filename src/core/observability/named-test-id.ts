let isWatched = false

/** The monitoring describes what was clicked by its test id. */
export function setElementsWatched(isNow: boolean): void {
  isWatched = isNow
}

/** A test id with the name of what the element shows. While elements are watched, the name stays out. */
export function namedTestId(prefix: string, name: string): string {
  return isWatched ? prefix : `${prefix}-${name}`
}
