type FontFace = { weight: number; style: 'normal' | 'italic' }
type FontFamily = { faces: Record<string, FontFace>; fallback?: string }

const face = (weight: number): FontFace => ({ weight, style: 'normal' })

/** Weights by name, at the numbers under which the page declares their files. */
export const fontTable: Record<string, FontFamily> = {
  Inter: {
    faces: {
      ExtraLight: face(100),
      Light: face(300),
      Regular: face(400),
      Medium: face(500),
      SemiBold: face(600),
      Bold: face(700),
      ExtraBold: face(900),
    },
  },
  Virez: { faces: { Regular: face(600), Medium: face(600) }, fallback: 'monospace' },
}

export type FontStyle = { fontFamily: string; fontWeight: number; fontStyle: string }

/** Reads "Family|Weight", such as "Inter|SemiBold". An unknown weight is Regular. */
export function getFontStyle(spec: string): FontStyle {
  const [family = '', weight = 'Regular'] = spec.split('|')
  const { faces, fallback = 'Arial' } = fontTable[family] ?? { faces: {} }
  const { weight: fontWeight, style } = faces[weight] ?? faces.Regular ?? face(400)
  return { fontFamily: `${family}, ${fallback}`, fontWeight, fontStyle: style }
}

/** The style rule of the property `ff`. */
export function fontFamilyStyle({ ff }: { ff?: string | undefined }): string {
  if (!ff) return ''
  const { fontFamily, fontWeight, fontStyle } = getFontStyle(ff)
  return `font-family:${fontFamily};font-weight:${fontWeight};font-style:${fontStyle};`
}
