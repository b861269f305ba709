import { joinTexts, type Texts } from './join-texts.ts'

const rooms = import.meta.glob<Texts>('../../../**/texts.en.json', {
  eager: true,
  import: 'default',
})

/** The page's build joins them, with this module: `scripts/joined-texts.mjs`. */
export const englishTexts = joinTexts(Object.values(rooms))
