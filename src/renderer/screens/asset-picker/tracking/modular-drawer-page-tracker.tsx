import { TrackPage } from '#core/analytics/track-components.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  modularDialogFlowSelector,
  modularDialogSourceSelector,
} from '../dialog/modular-dialog.slice.ts'
import { describeFeatures, type FeatureOptions } from './component-features.ts'

export const ModularDrawerPageTracker = ({
  page,
  ...options
}: FeatureOptions & { page: string }) => (
  <TrackPage
    category={page}
    source={useAppSelector(modularDialogSourceSelector)}
    flow={useAppSelector(modularDialogFlowSelector)}
    {...describeFeatures(options)}
  />
)
