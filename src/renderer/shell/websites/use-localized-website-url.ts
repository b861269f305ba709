import { localizeUrl } from '#core/browser/localized-url.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getMakerSites } from './maker-sites.ts'

/** A page of the maker's sites in the app's language. Other addresses stay as they are. */
export function useLocalizedWebsiteUrl<Url extends string | undefined>(url: Url): Url {
  const language = useAppSelector(languageSelector)
  return (url && localizeUrl(url, language, getMakerSites())) as Url
}
