import { type ComponentType, type Ref, useCallback, useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import type { Subscription } from 'rxjs'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ActionButton, type ActionButtonProps } from '#design/norva/controls/action-button.tsx'
import { repairDevice } from '#device/firmware/device-repair.ts'
import { RepairModal } from '#renderer/shell/device-action/screens/repair/repair-modal.tsx'

/** In milliseconds. A repair that has nothing to do ends before. */
const LOADING_DELAY = 500

type Props = {
  /** Whether a repair runs. */
  onRepair?(isRunning: boolean): void
  onClose?(reason: { needHelp: boolean }): void
  buttonProps?: ActionButtonProps
  /** In the place of the button. */
  Component?: ComponentType<{ onClick(): void }>
  disableDescription?: boolean
  ref?: Ref<HTMLButtonElement>
}

/** Opens the repair of a device that hangs in its bootloader. */
export function RepairDeviceButton(props: Props) {
  const { onRepair, onClose, buttonProps, Component, disableDescription = false, ref } = props
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [isOpen, setOpen] = useState(false)
  const [isLoading, setLoading] = useState(false)
  const [error, setError] = useState<Error | null>(null)
  const [progress, setProgress] = useState(0)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const repair = useRef<Subscription>(undefined)

  const stop = useCallback(() => {
    clearTimeout(timer.current)
    repair.current?.unsubscribe()
    repair.current = undefined
  }, [])
  useEffect(() => stop, [stop])

  function rest() {
    stop()
    setLoading(false)
    setProgress(0)
  }

  function open() {
    void track('RepairDeviceButton')
    setError(null)
    setOpen(true)
  }

  function start(version: string | null = null) {
    if (repair.current) return
    setError(null)
    onRepair?.(true)
    timer.current = setTimeout(() => setLoading(true), LOADING_DELAY)
    repair.current = repairDevice('', version).subscribe({
      next: event => {
        setLoading(true)
        setProgress(event.progress)
      },
      error: thrown => {
        appLogger.critical(thrown, 'a device could not be repaired')
        rest()
        setError(toError(thrown))
      },
      complete: () => {
        rest()
        setOpen(false)
        setCurrentRouteName('repair device button')
        onRepair?.(false)
        void navigate('/manager')
      },
    })
  }

  function leave(reason: { needHelp: boolean }) {
    rest()
    setError(null)
    setOpen(false)
    onRepair?.(false)
    onClose?.(reason)
  }

  return (
    <>
      {Component ? (
        <Component onClick={open} />
      ) : (
        <ActionButton ref={ref} {...buttonProps} onClick={open}>
          {t('settings.repairDevice.button')}
        </ActionButton>
      )}
      <RepairModal
        cancellable
        enableSomethingElseChoice
        analyticsName="RepairDevice"
        isOpened={isOpen}
        isLoading={isLoading}
        title={t('settings.repairDevice.title')}
        desc={disableDescription ? undefined : t('settings.repairDevice.desc')}
        progress={progress}
        error={error}
        repair={start}
        onReject={leave}
      />
    </>
  )
}
