import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { CheckmarkCircle, Question, Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { SafeHtmlLinks } from '#design/older/rich-text/safe-html-links.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { StatusIncident } from './service-status/service-status.slice.ts'

export function IncidentsPanel({ incidents }: { incidents: StatusIncident[] }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-24">
      <Spot icon={Warning} appearance="warning" size={56} />
      <h2 className="text-center heading-5-semi-bold">
        {t('informationCenter.serviceStatus.statusNotOk.title')}
      </h2>
      <ul className="flex w-full flex-col gap-12">
        {incidents.map(incident => (
          <IncidentCard key={incident.id} incidentData={incident} />
        ))}
      </ul>
    </div>
  )
}

function IncidentCard({ incidentData }: { incidentData: StatusIncident }) {
  const { t } = useTranslation()
  const { name, incident_updates, shortlink } = incidentData
  return (
    <li className="flex gap-12 rounded-md bg-surface p-16">
      <Warning size={20} className="text-warning" />
      <div className="flex min-w-0 flex-col items-start gap-8 wrap-anywhere">
        <h3 className="body-2-semi-bold">{name}</h3>
        {incident_updates.map(({ body }, index) => (
          <p key={`${index.toString()} ${body}`} className="body-3 text-muted">
            <SafeHtmlLinks html={body} />
          </p>
        ))}
        <Link
          appearance="accent"
          size="sm"
          isExternal
          disabled={!shortlink}
          onClick={() => shortlink && openURL(shortlink)}
        >
          {t('informationCenter.serviceStatus.statusNotOk.learnMore')}
        </Link>
      </div>
    </li>
  )
}

/** Silence of the status page is no good news. */
export function ServiceStatusAllClear({ isKnown }: { isKnown: boolean }) {
  const { t } = useTranslation()
  const url = getPageUrl('serviceStatus')
  const title = isKnown ? 'statusOk.title' : 'statusUnknown.title'
  return (
    <div className="flex flex-col items-center gap-16 pt-64 text-center">
      <Spot
        icon={isKnown ? CheckmarkCircle : Question}
        appearance={isKnown ? 'success' : 'muted'}
        size={72}
      />
      <h2 className="heading-5-semi-bold">{t(`informationCenter.serviceStatus.${title}`)}</h2>
      {url && (
        <p className="body-2 text-muted">
          <Trans
            i18nKey="informationCenter.serviceStatus.statusOk.description"
            components={[
              <Link
                key="link"
                appearance="accent"
                className="inline"
                onClick={() => openURL(url)}
              />,
            ]}
          />
        </p>
      )}
    </div>
  )
}
