import { useCallback } from 'react'
import { track } from '#core/analytics/track.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  modularDialogFlowSelector,
  modularDialogSourceSelector,
} from '../dialog/modular-dialog.slice.ts'
import { describeFeatures, type FeatureOptions } from './component-features.ts'

/** Events from within the asset picker carry the flow that opened it, and where from. */
export function useModularDialogTracking() {
  const { getState } = useAppStore()
  const trackModularDialogEvent = useCallback(
    (event: string, properties: Record<string, unknown>, options: FeatureOptions = {}) =>
      void track(event, {
        ...properties,
        ...describeFeatures(options),
        flow: modularDialogFlowSelector(getState()),
        source: modularDialogSourceSelector(getState()),
      }),
    [getState],
  )
  return { trackModularDialogEvent }
}
