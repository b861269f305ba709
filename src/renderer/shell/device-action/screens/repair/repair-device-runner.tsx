import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { repairDevice } from '#device/firmware/device-repair.ts'
import { RepairModal } from './repair-modal.tsx'

/** Repairs the connected device at once. Leaving stops the repair. */
export function RepairDeviceRunner({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const [progress, setProgress] = useState(0)
  const [error, setError] = useState<Error>()
  const done = useEffectEvent(onDone)

  useEffect(() => {
    const repair = repairDevice('', null).subscribe({
      next: event => setProgress(event.progress),
      error: thrown => {
        appLogger.critical(thrown, 'a device could not be repaired')
        setError(toError(thrown))
      },
      complete: () => done(),
    })
    return () => repair.unsubscribe()
  }, [])

  return (
    <RepairModal
      isOpened
      isLoading
      cancellable
      isAlreadyBootloader
      analyticsName="RepairDevice"
      desc={t('settings.repairDevice.desc')}
      progress={progress}
      error={error}
      onReject={() => onDone()}
    />
  )
}
