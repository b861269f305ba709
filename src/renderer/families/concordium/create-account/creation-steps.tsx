import { useState } from 'react'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { CopyTextButton } from '#renderer/screens/receive/address/copy-text-button.tsx'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** For the phone's camera, or to be pasted where the app runs. */
export function IdentityAppLink({ uri }: { uri: string | undefined }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-24">
      <p className="body-2">{t('concordium.createAccount.pair.text')}</p>
      <div className="flex flex-col items-center gap-24">
        {uri ? <QRCode data={uri} size={184} /> : <Spinner size={32} />}
        {uri && <CopyTextButton text={uri} />}
      </div>
    </div>
  )
}

type SignStepProps = {
  currency: CryptoCurrency
  /** The device waits for the user's word. */
  isAsking: boolean
  onConnect(deviceId: string): void
}

export function SignStep({ currency, isAsking, onConnect }: SignStepProps) {
  const { t } = useTranslation()
  const device = useAppSelector(getCurrentDevice)
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  if (!isAsking) {
    return (
      <DeviceActionScreen
        action={action}
        request={{ currency }}
        onResult={({ device }) => onConnect(device?.deviceId ?? '')}
      />
    )
  }
  return (
    <div className="flex flex-col items-center gap-16">
      <p role="status" className="body-2">
        {t('concordium.createAccount.sign.text')}
      </p>
      {device && <DeviceAnimation modelId={device.modelId} action="sign" />}
    </div>
  )
}
