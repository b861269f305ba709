import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { openFirmwareUpdate } from '#renderer/screens/firmware/open-firmware-update.tsx'
import type { UnfinishedUpdate } from '#renderer/screens/firmware/unfinished-update.ts'
import type { ManagerActionResult } from '#renderer/shell/device-action/adapters/manager-action.ts'
import { useOpenAtOnce } from '../panel/firmware-offer.tsx'

type Props = Pick<ManagerActionResult, 'device' | 'deviceInfo' | 'lastingId'> & {
  unfinished: UnfinishedUpdate | undefined
  onReset(): void
}

/** The device waits for the second half of a firmware update. */
export function InterruptedUpdate(props: Props) {
  const { device, deviceInfo, lastingId, unfinished, onReset } = props
  const { t } = useTranslation()
  const open = () =>
    openFirmwareUpdate({
      device,
      deviceInfo,
      lastingId,
      firmware: null,
      installed: [],
      onDrawerClose: onReset,
    })
  useOpenAtOnce(!unfinished?.isPaused, open)
  return (
    <MessagePage
      icon={Refresh}
      title={t('manager.interruptedUpdate.title')}
      description={t('manager.interruptedUpdate.description')}
    >
      <ActionButton onClick={open}>{t('manager.interruptedUpdate.continue')}</ActionButton>
    </MessagePage>
  )
}
