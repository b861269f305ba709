import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { SettingsSectionRow } from './settings-section.tsx'

type ExternalLinkRowProps = {
  title: string
  desc: string
  /** Without one there is no row. */
  url: string | undefined
  dataTestId?: string
}

export function ExternalLinkRow({ url, ...row }: ExternalLinkRowProps) {
  const localizedUrl = useLocalizedWebsiteUrl(url)
  if (!localizedUrl) return null
  return (
    <SettingsSectionRow {...row} onClick={() => openURL(localizedUrl)}>
      <ExternalLink size={20} className="text-muted" />
    </SettingsSectionRow>
  )
}
