import { localizeUrl } from '#core/browser/localized-url.ts'
import { languageSelector } from '../store/settings/settings-selectors.ts'
import { useAppSelector } from '../store/use-store.ts'
import { getMakerSites } from './maker-sites.ts'

/** The page of the maker's site in the app's language. Other addresses stay as they are. */
export function useLocalizedWebsiteUrl(url: string): string {
  return localizeUrl(url, useAppSelector(languageSelector), getMakerSites())
}
