import { motions } from './motion.ts'
import { primitiveColors } from './primitive-colors.ts'
import { breakpoints } from './scales.ts'
import { shadows } from './shadows.ts'
import { fontFamilies, typography } from './typography.ts'

/** The design tokens for scripts; style sheets use the variables and classes. */
export const tokens = {
  colors: { light: primitiveColors('light'), dark: primitiveColors('dark') },
  fontFamilies,
  shadows,
  typography,
  motions,
  breakpoints,
}
