import { useTranslation } from '#core/display/use-translation.ts'
import { UiLink } from '#design/older/kit/elements/ui-link.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

export type VerifyOnDeviceMessageProps = {
  /** The account's. */
  name: string
  device: Device
}

/** Asks the user to compare the address with the one on the device. */
export function VerifyOnDeviceMessage({ name, device }: VerifyOnDeviceMessageProps) {
  const { t } = useTranslation()
  const helpUrl = getPageUrl('recipientAddressCheck')
  return (
    <Box flow={4} alignItems="center" data-testid="receive-device-animation">
      <Text as="p" role="status" fontSize={4} color="neutral.c80" textAlign="center">
        {t('currentAddress.messageIfUnverified', { name })}{' '}
        {helpUrl && (
          <UiLink size="small" alwaysUnderline onClick={() => openURL(helpUrl)}>
            {t('common.learnMore')}
          </UiLink>
        )}
      </Text>
      <DeviceAnimation modelId={device.modelId} action="verify" />
    </Box>
  )
}
