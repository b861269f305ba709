import { Trans } from 'react-i18next'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { UiDivider } from '#design/older/kit/elements/ui-divider.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

/** What the backup service is for, and the way to it: it needs the application on the phone. */
export function RestovaDiscoverModalBody({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  const { params } = useFeature('restovaServicesDesktop')
  const benefitsUrl = useLocalizedWebsiteUrl(params?.discoverTheBenefitsLink ?? '')

  function discover() {
    track('button_clicked2', { button: 'Discover the benefits' })
    openURL(benefitsUrl)
  }

  return (
    <ModalBody
      title={t('discoverRestova.title')}
      onClose={onClose}
      render={() => (
        <Box alignItems="center" gap={16}>
          <StrokeIcons.ShieldCheck color="primary.c80" style={{ width: 96, height: 96 }} />
          <Text fontSize={4} color="neutral.c80" textAlign="center">
            {t('discoverRestova.description')}
          </Text>
          {benefitsUrl && (
            <Button primary onClick={discover}>
              {t('discoverRestova.cta')}
            </Button>
          )}
          <MobileApp />
        </Box>
      )}
    />
  )
}

const stores = [
  { name: 'App Store', page: 'appStore' },
  { name: 'Google Play', page: 'googlePlay' },
]

function MobileApp() {
  const mobileAppUrl = getPageUrl('mobileApp')
  return (
    <Box width="100%" alignItems="center" gap={16}>
      <UiDivider width="100%" />
      <Text fontSize={4} color="neutral.c80" textAlign="center">
        <Trans
          i18nKey="discoverRestova.downloadZVJ"
          components={[<Text key="emphasis" ff="Inter|SemiBold" color="neutral.c100" />]}
        />
      </Text>
      <Box horizontal gap={12}>
        {stores.map(({ name, page }) => {
          const url = getPageUrl(page)
          return (
            url && (
              <Button key={page} outlineGrey height={38} onClick={() => openURL(url)}>
                {name}
              </Button>
            )
          )
        })}
      </Box>
      {mobileAppUrl && <QRCode data={mobileAppUrl} size={128} />}
    </Box>
  )
}

export default function RestovaDiscoverModal() {
  return (
    <Modal
      name="MODAL_RESTOVA_DISCOVER"
      centered
      render={({ onClose }) => <RestovaDiscoverModalBody onClose={onClose} />}
    />
  )
}
