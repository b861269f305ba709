import { useMemo } from 'react'
import { useEnv } from '#core/env/use-env.ts'
import { openURL } from '../../host/host.ts'
import { UiLink } from '../kit/elements/ui-link.tsx'
import { keepTrustedLink, parseHtmlLinks } from './html-links.ts'

/** A text from outside. Of its markup only links to the maker's own site are kept. */
export function SafeHtmlLinks({ html }: { html?: string | undefined }) {
  const domain = getDomain(useEnv('WEBSITE_URL'))
  const segments = useMemo(
    () => parseHtmlLinks(html ?? '').map(segment => keepTrustedLink(segment, domain)),
    [html, domain],
  )
  return (
    <span>
      {segments.map((segment, index) =>
        segment.type === 'text' ? (
          segment.content
        ) : (
          <UiLink
            // biome-ignore lint/suspicious/noArrayIndexKey: segments have no other identity
            key={index}
            color="warning.c70"
            alwaysUnderline
            textProps={{ fontSize: 'inherit', fontWeight: 'inherit', lineHeight: 'inherit' }}
            onClick={() => openURL(segment.href)}
          >
            {segment.label}
          </UiLink>
        ),
      )}
    </span>
  )
}

/** Its subdomains are the maker's too. */
const getDomain = (website: string) =>
  URL.canParse(website) ? new URL(website).hostname.replace(/^www\./, '') : ''
