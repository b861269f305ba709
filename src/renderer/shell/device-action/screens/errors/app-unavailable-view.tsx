import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'
import { ExportLogsLink } from './export-logs-link.tsx'
import { useContactSupport } from './use-contact-support.ts'

/** The device's app cannot do what was asked of it. */
export function AppUnavailableView({ error }: Partial<Pick<ErrorScreenProps, 'error'>>) {
  const { t } = useTranslation()
  const contactSupport = useContactSupport()
  const { appName = t('DeviceAction.app') } = (error ?? {}) as { appName?: string }
  return (
    <>
      <TrackPage category="Unsupported Feature" name="Error: App Unavailable" />
      <ErrorBody
        Icon={uiIcons.DeleteCircleMedium}
        title={t('errors.UnsupportedFeatureError.title', { appName })}
        description={t('errors.UnsupportedFeatureError.description')}
        buttons={
          <>
            <ExportLogsLink />
            {contactSupport && (
              <ActionButton size="sm" onClick={contactSupport}>
                {t('errors.UnsupportedFeatureError.ctaLabel')}
              </ActionButton>
            )}
          </>
        }
      />
    </>
  )
}
