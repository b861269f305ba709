import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import type { AppRequest } from '#device/connect-app/app-request.ts'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { SendSignaturePrompt } from '#renderer/screens/send/entry/signature/send-signature-prompt.tsx'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsDialog } from '../perps-dialog.tsx'

type Data = {
  asker: Asker
  appName: string
  appOptions?: Pick<
    AppRequest,
    'requireLatestFirmware' | 'allowPartialDependencies' | 'skipAppInstallIfNotFound'
  >
  signFactory(device: Device): Promise<unknown>
  onSuccess(result: unknown): void
  onError(error: Error): void
  onCancel(): void
}

const opener = createDialogOpener<Data>()
export const openPerpsSign = opener.open
export const closePerpsSign = opener.close

/** Opens the app that signs, and shows what to do meanwhile. */
export function PerpsSignDialog() {
  const { t } = useTranslation()
  const data = opener.useData()
  return (
    <PerpsDialog
      isOpen={data !== undefined}
      title={t('perpsSign.title')}
      asker={data?.asker}
      onClose={opener.close}
    >
      <DialogBody>{data && <Signing {...data} />}</DialogBody>
    </PerpsDialog>
  )
}

export function Signing({ appName, appOptions, signFactory, ...answers }: Data) {
  const { t } = useTranslation()
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const [request] = useState(() => ({ appName, ...appOptions }))
  const [device, setDevice] = useState<Device>()
  const isOver = useRef(false)

  function finish(report: () => void) {
    if (isOver.current) return
    isOver.current = true
    report()
    opener.close()
  }
  const fail = (thrown: unknown) => finish(() => answers.onError(toError(thrown)))
  const leave = useEffectEvent(() => {
    if (isOver.current) return
    isOver.current = true
    answers.onCancel()
  })
  useEffect(() => () => leave(), [])

  if (device)
    return <SendSignaturePrompt device={device} description={t('perpsSign.description')} />
  return (
    <DeviceActionScreen
      action={action}
      request={request}
      onError={fail}
      onOpenManager={opener.close}
      onResult={result => {
        setDevice(result.device)
        signFactory(result.device).then(signed => finish(() => answers.onSuccess(signed)), fail)
      }}
    />
  )
}
