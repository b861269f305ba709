import { type ReactNode, useLayoutEffect, useMemo, useSyncExternalStore } from 'react'
import type { Scheme } from '../../palette.ts'
import { KitLocale, NumberLocale } from './kit-text.ts'
import { createSafeContext } from './safe-context.tsx'

export type ColorScheme = 'system' | Scheme
export type Theme = { colorScheme: Scheme }

const [ThemeContextProvider, useThemeContext] = createSafeContext<Theme>('ThemeProvider')

export type ThemeProviderProps = {
  children?: ReactNode
  colorScheme?: ColorScheme
  /** Language of the kit's own texts; the application's language when left out. */
  locale?: string
  /** How the kit writes numbers. */
  numberLocale?: string
}

export function ThemeProvider({
  children,
  colorScheme = 'system',
  locale,
  numberLocale,
}: ThemeProviderProps) {
  const resolved = useResolvedScheme(colorScheme)
  const theme = useMemo(() => ({ colorScheme: resolved }), [resolved])

  useLayoutEffect(() => {
    const { classList } = document.documentElement
    classList.remove('light', 'dark')
    classList.add(resolved)
  }, [resolved])

  return (
    <ThemeContextProvider value={theme}>
      <KitLocale value={locale}>
        <NumberLocale value={numberLocale}>{children}</NumberLocale>
      </KitLocale>
    </ThemeContextProvider>
  )
}

export const useTheme = (): Theme =>
  useThemeContext({ consumerName: 'useTheme', contextRequired: true })

function useResolvedScheme(colorScheme: ColorScheme): Scheme {
  const followsSystem = colorScheme === 'system'
  const systemScheme = useSyncExternalStore(
    followsSystem ? followSystemScheme : followNothing,
    followsSystem ? readSystemScheme : readNothing,
  )
  return followsSystem ? systemScheme : colorScheme
}

const darkQuery = () => matchMedia('(prefers-color-scheme: dark)')
const readSystemScheme = (): Scheme => (darkQuery().matches ? 'dark' : 'light')

function followSystemScheme(onChange: () => void) {
  const query = darkQuery()
  query.addEventListener('change', onChange)
  return () => query.removeEventListener('change', onChange)
}

const followNothing = () => () => {}
const readNothing = (): Scheme => 'light'
