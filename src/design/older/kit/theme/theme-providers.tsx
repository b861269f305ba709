import { type ReactNode, useContext } from 'react'
import { ThemeContext, ThemeProvider } from 'styled-components'
import type { Scheme } from '../../../palette.ts'
import { themes, type UiTheme } from './theme.ts'

/** The theme of the nearest provider. */
export function useTheme(): UiTheme {
  const theme = useContext(ThemeContext)
  if (!theme) throw new Error('useTheme must be used within a ThemeProvider')
  return theme
}

type Props = { children?: ReactNode }

export function UiStyleProvider({
  selectedPalette = 'light',
  children,
}: Props & { selectedPalette?: Scheme }) {
  return <ThemeProvider theme={themes[selectedPalette]}>{children}</ThemeProvider>
}

/** Turns light into dark and back for its children. */
export function UiInvertedThemeProvider({ children }: Props) {
  const opposite = useTheme().theme === 'light' ? 'dark' : 'light'
  return <UiStyleProvider selectedPalette={opposite}>{children}</UiStyleProvider>
}

export function UiThemeInverter({ if: inverts = false, children }: Props & { if?: boolean }) {
  return inverts ? <UiInvertedThemeProvider>{children}</UiInvertedThemeProvider> : children
}
