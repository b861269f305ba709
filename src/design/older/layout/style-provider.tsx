import { type ReactNode, useEffect } from 'react'
import type { Scheme } from '../../palette.ts'
import { UiStyleProvider } from '../kit/theme/theme-providers.tsx'
import { followKeyboardFocus } from './keyboard-focus.ts'

type Props = { selectedPalette: Scheme; children: ReactNode }

/** What the themed kit and the desktop's elements need around them, once at the root. */
export function StyleProvider({ selectedPalette, children }: Props) {
  useEffect(followKeyboardFocus, [])
  return <UiStyleProvider selectedPalette={selectedPalette}>{children}</UiStyleProvider>
}
