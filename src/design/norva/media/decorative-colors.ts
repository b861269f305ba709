import { type CssVarToken, cssVarToken } from '../foundations/css-var-token.ts'
import { decorativeHues } from '../tokens/color-tokens.ts'

const textColors = new Map<string, CssVarToken>(
  decorativeHues.map(hue => [
    `var(--background-decorative-${hue})`,
    cssVarToken(`var(--text-decorative-strong-${hue})`),
  ]),
)

/** One of the eight decorative colours, always the same for the same text. */
export function getDecorativeBackground(text: string): CssVarToken {
  let hash = 0
  for (const letter of text) hash = Math.imul(hash ^ (letter.codePointAt(0) ?? 0), 0x9e3779b1)
  // The low bits hardly mix.
  const hue = decorativeHues[(hash >>> 16) % decorativeHues.length] ?? 'orange'
  return cssVarToken(`var(--background-decorative-${hue})`)
}

/** The colour of a text that stands on `background`. */
export function getDecorativeTextColor(background?: string): CssVarToken {
  if (!background) return cssVarToken('var(--text-base)')
  return textColors.get(background) ?? cssVarToken('var(--text-black)')
}
