export type Texts = Record<string, string>

const rooms = import.meta.glob<Texts>('../../../**/texts.en.json', {
  eager: true,
  import: 'default',
})

/** Those of all rooms. The page's build joins them, with this module: `scripts/joined-texts.mjs`. */
export const englishTexts = joinTexts(Object.values(rooms))

function joinTexts(files: Texts[]): Texts {
  const joined: Texts = {}
  for (const [key, text] of files.flatMap(Object.entries<string>)) {
    if (Object.hasOwn(joined, key)) throw new Error(`two rooms have a text "${key}"`)
    joined[key] = text
  }
  return joined
}
