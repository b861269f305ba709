import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

/** Opens the maker's contact form. Nothing where none is known: the button is then left out. */
export function useContactSupport(): (() => void) | undefined {
  const url = useLocalizedWebsiteUrl(getPageUrl('contactSupport'))
  return url ? () => openURL(url) : undefined
}
