export type Texts = Record<string, string>

/** Those of all rooms in one language. Each key belongs to one room. */
export function joinTexts(rooms: Texts[]): Texts {
  const joined: Texts = {}
  for (const [key, text] of rooms.flatMap(Object.entries<string>)) {
    if (Object.hasOwn(joined, key)) throw new Error(`two rooms have a text "${key}"`)
    joined[key] = text
  }
  return joined
}
