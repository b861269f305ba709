import { useTranslation } from '#core/display/use-translation.ts'
import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { SettingsSectionRow } from './settings-section.tsx'

/** The texts are keys. */
export type PageLink = [subject: string, title: string, desc: string, testId?: string]

/** Pages outside of the wallet. One that has no address has no row. */
export const ExternalLinkRows = ({ links }: { links: PageLink[] }) =>
  links.map(link => <ExternalLinkRow key={link[0]} link={link} />)

function ExternalLinkRow({ link: [subject, title, desc, dataTestId] }: { link: PageLink }) {
  const { t } = useTranslation()
  const url = useLocalizedWebsiteUrl(getPageUrl(subject))
  if (!url) return null
  return (
    <SettingsSectionRow
      title={t(title)}
      desc={t(desc)}
      {...(dataTestId && { dataTestId })}
      onClick={() => openURL(url)}
    >
      <ExternalLink size={20} className="text-muted" />
    </SettingsSectionRow>
  )
}
