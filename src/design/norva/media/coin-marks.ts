// The build keeps only the marks of `coinMarkNames`: scripts/coin-marks.mjs
import { icons } from '@iconify-json/token/icons.json'
import { coinMarkNames } from './coin-mark-names.ts'

const bodies: Readonly<Record<string, { body: string } | undefined>> = icons

/** White pictures without a ground, by the id of their coin. */
export const coinMarks: ReadonlyMap<string, string> = new Map(
  [...coinMarkNames].flatMap(([id, names]) => {
    const name = names.find(name => bodies[name])
    return name ? [[id, toPicture(bodies[name]?.body ?? '')]] : []
  }),
)

function toPicture(body: string): string {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" color="#fff">${body}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}
