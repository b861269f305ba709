import { useEffect } from 'react'
import { track } from '#core/analytics/track.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DevicePrompt } from './device-prompt.tsx'

type Props = {
  modelId: DeviceModelId
  appName: string
  /** From 0 to 1. */
  progress: number
  analyticsPropertyFlow?: string | undefined
}

/** An app that the action needs is being installed. */
export function InlineAppInstallView(props: Props) {
  const { modelId, appName, progress, analyticsPropertyFlow: flow = 'unknown' } = props
  const { t } = useTranslation()
  useEffect(() => {
    void track('In-line app install', { appName, flow })
  }, [appName, flow])

  const percentage = Math.round(progress * 100)
  return (
    <DevicePrompt
      modelId={modelId}
      action="installLoading"
      title={t('DeviceAction.installApp', { appName })}
      description={t('DeviceAction.installAppDescription')}
    >
      {percentage !== 0 && (
        <p className="heading-5-semi-bold text-base tabular-nums">{percentage}%</p>
      )}
    </DevicePrompt>
  )
}
