import { useEffect, useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { COMPANION_ANALYTICS_FLOW } from '../../steps/companion-flow.ts'

type Props = {
  isOpen: boolean
  /** In milliseconds. A device that is back before sees nothing of it. */
  delay?: number
  productName: string
}

/** The device is away. The way out of the set-up stays open above it. */
export function DesyncOverlay({ isOpen, delay = 0, productName }: Props) {
  const { t } = useTranslation()
  const [isTimeOver, setTimeOver] = useState(false)
  useEffect(() => {
    if (!isOpen) return
    const wait = setTimeout(() => setTimeOver(true), delay)
    return () => {
      clearTimeout(wait)
      setTimeOver(false)
    }
  }, [isOpen, delay])

  if (!isOpen || !isTimeOver) return null
  return (
    <div
      role="alert"
      className="fixed inset-0 z-20 flex animate-fade-in items-end justify-center bg-canvas-overlay p-40"
    >
      <TrackPage
        category="device connection lost"
        type="modal"
        flow={COMPANION_ANALYTICS_FLOW}
        error="device connection lost"
        refreshSource={false}
      />
      <div className="flex w-480 max-w-full items-center gap-12 rounded-md bg-surface p-16 text-base">
        <Warning size={20} className="shrink-0 text-warning" />
        <p className="grow body-2-semi-bold">
          {t('syncOnboarding.manual.desyncOverlay.errorMessage', { deviceName: productName })}
        </p>
        <LoadingSpinner size={20} />
      </div>
    </div>
  )
}
