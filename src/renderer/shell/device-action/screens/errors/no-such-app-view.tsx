import { Trans } from 'react-i18next'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { getLearnMoreForLocation } from '../location/flow-of-location.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'

const PAGE = 'Error: App Not Offered'

/** The maker offers the app for other models only. */
export function NoSuchAppOnProviderView({
  error,
  device,
  location,
}: Pick<ErrorScreenProps, 'error' | 'device' | 'location'>) {
  const { t } = useTranslation()
  const shopUrl = useLocalizedWebsiteUrl(getMakerSites().shop)
  const { learnMoreLink, learnMoreTextKey } = getLearnMoreForLocation(location)
  const { appName } = error as { appName?: string }
  const productName = device ? getDeviceModel(device.modelId).productName : t('DeviceAction.device')

  function open(url: string, button: string) {
    void track('button_clicked', { button, page: PAGE })
    openURL(url)
  }

  return (
    <div id="error-NoSuchAppOnProvider">
      <TrackPage category={PAGE} />
      <ErrorBody
        Icon={uiIcons.DeleteCircleMedium}
        title={t('errors.NoSuchAppOnProvider.title', { productName, appName })}
        description={
          <Trans
            i18nKey="errors.NoSuchAppOnProvider.description"
            components={[<b key="strong" />]}
          />
        }
        buttons={
          <>
            {shopUrl && (
              <ActionButton
                size="sm"
                onClick={() => open(shopUrl, 'Explore more compatible devices')}
              >
                {t('errors.NoSuchAppOnProvider.exploreCTA')}
              </ActionButton>
            )}
            {learnMoreLink && learnMoreTextKey && (
              <ActionButton
                size="sm"
                appearance="gray"
                icon={ExternalLink}
                onClick={() => open(learnMoreLink, 'Learn more about TS')}
              >
                {t(learnMoreTextKey)}
              </ActionButton>
            )}
          </>
        }
      />
    </div>
  )
}
