import { openURL } from '../../../services/open-url.ts'
import { getPageUrl } from '../../../services/page-urls.ts'
import { useLocalizedWebsiteUrl } from '../../../services/use-localized-website-url.ts'

/** Opens the maker's contact form. Nothing where none is known: the button is then left out. */
export function useContactSupport(): (() => void) | undefined {
  const url = useLocalizedWebsiteUrl(getPageUrl('contactSupport'))
  return url ? () => openURL(url) : undefined
}
