import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ExternalLink, Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

const drawer = 'Device not genuine'
const root = 'syncOnboarding.manual.softwareCheckContent.genuineCheckErrorDrawer'

export function DeviceNotGenuineDrawer({ productName }: { productName: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const supportUrl = useLocalizedWebsiteUrl(getPageUrl('contactSupportWebview'))

  function contactSupport(url: string) {
    void track('button_clicked2', { button: 'Contact Taliso support', drawer })
    openURL(url)
  }
  function quit() {
    setDrawer()
    void navigate(DEVICE_SETUP)
  }
  return (
    <FirmwareStepLayout
      cancelLabel={t(`${root}.quitSetupCTA`)}
      onCancel={quit}
      continueLabel={t(`${root}.contactSupportCTA`)}
      continueIcon={ExternalLink}
      onContinue={supportUrl ? () => contactSupport(supportUrl) : undefined}
    >
      <TrackPage category={drawer} type="drawer" refreshSource={false} />
      <DeviceBlocker />
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: Warning, appearance: 'error' }}
        title={t(`${root}.deviceNotGenuineError.title`, { productName })}
        description={t(`${root}.deviceNotGenuineError.description`, { productName })}
      />
    </FirmwareStepLayout>
  )
}
