import type { ReactNode } from 'react'
import { Link } from '#design/norva/controls/link.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

export type PolicyPage = 'privacyPolicy' | 'trackingPolicy'

type Props = { policy?: PolicyPage; onOpen?: (() => void) | undefined; children: ReactNode }

/** A deployment that names no page for the policy has no link to it either. */
export function PolicyLink({ policy = 'privacyPolicy', onOpen, children }: Props) {
  const url = useLocalizedWebsiteUrl(getPageUrl(policy))
  if (!url) return null
  return (
    <Link
      href={url}
      className="inline"
      onClick={event => {
        event.preventDefault() // the window itself goes nowhere
        openURL(url)
        onOpen?.()
      }}
    >
      {children}
    </Link>
  )
}
