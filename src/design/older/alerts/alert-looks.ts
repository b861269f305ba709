import type { Pictogram } from '../../pictograms/pictogram.tsx'
import { pictograms } from '../../pictograms/pictograms.ts'
import { IconCheckCircle } from '../icons/desktop-icons.tsx'
import type { UiGlyph } from '../kit/elements/ui-icon.tsx'
import { createLineIcon } from '../kit/icons/line-icon.tsx'
import type { ThemeColorKey } from '../kit/theme/palettes.ts'

export type AlertLook = {
  background: ThemeColorKey
  color: ThemeColorKey
  /** Pixels, also between the glyph and the text. */
  padding: 16 | 24
  isFramed?: boolean
  glyph?: { Icon: UiGlyph; size: 16 | 32; color?: ThemeColorKey }
}

const small = (pictogram: Pictogram) => ({ Icon: createLineIcon(pictogram), size: 16 }) as const

const Shield = createLineIcon(
  'M2.67 8.67V4c0-.37.3-.67.66-.67 1.34 0 3-.8 4.16-1.81a.78.78 0 0 1 1.02 0c1.17 1.02 2.82 1.81 4.16 1.81.37 0 .66.3.66.67v4.67c0 3.33-2.33 5-5.1 5.96a.67.67 0 0 1-.45 0c-2.78-.96-5.11-2.63-5.11-5.96ZM8 5.33V8m0 2.67h.01',
)
const Bird = createLineIcon(
  'M1.67 12.6c4.2 2 10.2.9 10.6-6.3l1.9-1.9-2.2-.1c-1-1.9-4.2-1.5-4.1 1.4-2.2 0-4-1-5.2-2.7-.7 2.1.1 4 1.6 5l-1.7-.2c.4 1.5 1.4 2.4 2.8 2.7-1 1.2-2.2 1.9-3.7 2.1Z',
)

const secondary = { background: 'neutral.c20', color: 'neutral.c80', padding: 16 } as const

export const alertLooks = {
  primary: {
    background: 'pillActiveBackground',
    color: 'primary.c80',
    padding: 16,
    glyph: small(pictograms.Information),
  },
  hint: {
    background: 'pillActiveBackground',
    color: 'primary.c80',
    padding: 16,
    glyph: small(pictograms.SparksFill),
  },
  secondary: { ...secondary, glyph: small(pictograms.Information) },
  info: secondary,
  success: {
    background: 'lightGreen',
    color: 'positiveGreen',
    padding: 16,
    glyph: { Icon: IconCheckCircle, size: 16 },
  },
  warning: {
    background: 'lightWarning',
    color: 'orange',
    padding: 16,
    glyph: small(pictograms.Warning),
  },
  error: {
    background: 'lightRed',
    color: 'alertRed',
    padding: 16,
    glyph: small(pictograms.DeleteCircle),
  },
  security: {
    background: 'background.default',
    color: 'neutral.c80',
    padding: 24,
    isFramed: true,
    glyph: { Icon: Shield, size: 32, color: 'alertRed' },
  },
  danger: {
    background: 'background.card',
    color: 'alertRed',
    padding: 24,
    isFramed: true,
    glyph: { Icon: Shield, size: 32, color: 'alertRed' },
  },
  help: {
    background: 'background.card',
    color: 'neutral.c80',
    padding: 24,
    isFramed: true,
    glyph: { Icon: Shield, size: 32, color: 'wallet' },
  },
  twitter: {
    background: 'background.card',
    color: 'neutral.c80',
    padding: 16,
    glyph: { Icon: Bird, size: 32, color: 'twitter' },
  },
} satisfies Record<string, AlertLook>

export type AlertType = keyof typeof alertLooks
