import { createContext, type ReactNode, useCallback, useContext } from 'react'
import { type LocalizedSites, localizeUrl } from './localized-url.ts'
import { getUrlOrigin } from './url-origin.ts'

export type Linking = {
  openExternal(url: string): Promise<unknown>
  /** Told of every opened link; of a sensitive one it learns only the origin. */
  onLinkOpened?(url: string): void
  localization?: { language: string; sites: LocalizedSites }
}

const LinkingContext = createContext<Linking | undefined>(undefined)

export function LinkingProvider({ linking, children }: { linking: Linking; children: ReactNode }) {
  return <LinkingContext value={linking}>{children}</LinkingContext>
}

export type OpenLink = (url: string, options?: { sensitive?: boolean }) => void

export function useOpenLink(): OpenLink {
  const linking = useContext(LinkingContext)
  if (!linking) throw new Error('useOpenLink must be used under a LinkingProvider')
  return useCallback(
    (url, { sensitive = false } = {}) => {
      assertSafe(url)
      linking.onLinkOpened?.(sensitive ? getUrlOrigin(url) : url)
      // The system's browser shows its own failures.
      linking.openExternal(url).catch(() => undefined)
    },
    [linking],
  )
}

export function useLocalizedUrl(url: string): string {
  const localization = useContext(LinkingContext)?.localization
  return localization ? localizeUrl(url, localization.language, localization.sites) : url
}

function assertSafe(url: string): void {
  if (!URL.canParse(url)) throw new Error(`Invalid URL: ${url}`)
  const { protocol } = new URL(url)
  if (protocol !== 'https:' && protocol !== 'mailto:')
    throw new Error(`Blocked unsafe protocol "${protocol}" in URL: ${url}`)
}
