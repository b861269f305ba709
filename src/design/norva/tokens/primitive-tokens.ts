import { primitiveColorVariables } from './primitive-colors.ts'
import { scales } from './scales.ts'
import type { TokenTable } from './token-table.ts'
import { typographyTokens } from './typography.ts'

const scaleVariables = Object.fromEntries(
  Object.entries(scales).flatMap(([scale, steps]) =>
    Object.entries(steps).map(([step, length]) => [`--${scale}-${step}`, length]),
  ),
)

/** What does not depend on the scheme in force. */
export const primitiveTable: TokenTable = {
  ...typographyTokens,
  ':root': {
    ...primitiveColorVariables('light'),
    ...primitiveColorVariables('dark'),
    ...scaleVariables,
    ...typographyTokens[':root'],
  },
}
