import { useTranslation } from '#core/display/use-translation.ts'
import { getDeviceModelPicture } from '#renderer/shell/device-action/device-looks.ts'
import { lastSeenDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { MenuRow } from '../menu-row.tsx'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'
import { useDeviceButton } from './use-device-button.ts'

/** The user's device, and the apps on it. */
export function MyTalisoEntry() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const modelId = useAppSelector(lastSeenDeviceSelector)?.modelId ?? ''
  const openDevice = useDeviceButton({ page: MY_WALLET_PAGE, button: 'My taliso' })
  if (!openDevice) return null
  return (
    <div className="rounded-md bg-surface">
      <MenuRow
        hasChevron
        icon={getDeviceModelPicture(modelId)}
        title={t('myWallet.myTaliso.title')}
        description={t('myWallet.myTaliso.description')}
        onClick={() => {
          openDevice()
          close()
        }}
      />
    </div>
  )
}
