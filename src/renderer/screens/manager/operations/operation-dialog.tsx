import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { AppStorageDistribution } from '#device/manager/app-storage.ts'
import type { AppManager } from '#device/tasks/use-app-manager.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import { chooseDeviceStep } from '#renderer/shell/device-action/screens/host/device-step.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { FullDevice } from './full-device.tsx'

type Props = AppManager & { device: Device; distribution: AppStorageDistribution }

/** What stops the queue: a question on the device, or a failure. */
export function OperationDialog({ state, dispatch, progress, device, distribution }: Props) {
  const { t } = useTranslation()
  const error = state.currentError?.error ?? null
  const status = {
    ...progress,
    device,
    error,
    onRetry: () => dispatch({ type: 'retry' }),
  }
  const isRunning = state.currentAppOp !== null
  const isOpen = error !== null || (isRunning && chooseDeviceStep(status) !== 'wait')
  const isFull = isErrorNamed(error, 'ManagerNotEnoughSpace') && state.installed.length > 0
  const close = () => dispatch({ type: 'recover' })
  return (
    <Dialog open={isOpen} onOpenChange={isOpen => !isOpen && error && close()}>
      <DialogContent aria-label={t('manager.operation')} aria-describedby={undefined}>
        {isFull ? (
          <FullDevice state={state} dispatch={dispatch} distribution={distribution} />
        ) : (
          <>
            <DialogHeader onClose={error ? close : undefined} />
            <DialogBody className={error ? undefined : 'pt-24'}>
              <DeviceActionContent status={status} payload={null} />
            </DialogBody>
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}
