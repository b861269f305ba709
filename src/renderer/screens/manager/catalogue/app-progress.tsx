import { useEffect, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { useKeepUnlocked } from '#renderer/shell/lock/keep-unlocked.ts'

type Props = {
  state: Pick<AppManagerState, 'currentAppOp' | 'currentProgressSubject' | 'dataQuestion'>
  name: string
  updating?: boolean
  installing?: boolean
  uninstalling?: boolean
  /** The device is at work on this app. */
  isCurrent?: boolean
}

/** How far an app is that waits for the device, or that the device is at work on. */
export function AppProgress(props: Props) {
  const { state, name, updating, installing, uninstalling, isCurrent } = props
  const { t } = useTranslation()
  const progress = useAppProgress(state, name)
  useKeepScreenAwake(true)
  useKeepUnlocked(!state.dataQuestion) // whom it asks may not be there

  const isInstalling = Boolean(installing && isCurrent && progress !== 1)
  const isAsked = state.dataQuestion?.name === name
  const label =
    (isAsked && 'dataAsked') ||
    (updating && 'updating') ||
    (uninstalling && 'uninstalling') ||
    (isInstalling ? 'installing' : 'scheduled')
  return (
    <div className="flex w-128 flex-col gap-8">
      <span className="truncate body-3 text-muted">{t(`manager.applist.item.${label}`)}</span>
      <ProgressBar
        name={name}
        progress={uninstalling || isAsked ? 'unknown' : isInstalling ? progress : 'queued'}
      />
    </div>
  )
}

function useAppProgress({ currentAppOp, currentProgressSubject }: Props['state'], name: string) {
  const [latest, setLatest] = useState({ source: currentProgressSubject, progress: 0 })
  const source = currentAppOp?.name === name ? currentProgressSubject : null
  useEffect(() => {
    const values = source?.subscribe(progress => setLatest({ source, progress }))
    return () => values?.unsubscribe()
  }, [source])
  return source && latest.source === source ? latest.progress : 0
}

/** From 0 to 1; or something whose length nobody knows, or that has not begun. */
type Progress = number | 'unknown' | 'queued'

function ProgressBar({ name, progress }: { name: string; progress: Progress }) {
  const isNumber = typeof progress === 'number'
  return (
    <div
      role="progressbar"
      aria-label={name}
      aria-valuenow={isNumber ? Math.round(100 * progress) : undefined}
      className="h-4 overflow-hidden rounded-full bg-muted"
    >
      {progress !== 'queued' && (
        <div
          className={cn(
            'h-full rounded-full bg-active transition-[width] [animation-duration:1200ms]',
            isNumber ? 'animate-pulse' : 'w-1/3 animate-slide-through',
          )}
          style={isNumber ? { width: `${100 * progress}%` } : undefined}
        />
      )}
    </div>
  )
}
