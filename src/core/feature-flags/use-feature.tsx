import type { ReactNode } from 'react'
import { useSelector } from 'react-redux'
import type { FeatureFlag, FeatureId, FeatureParams } from './feature-flag.ts'
import {
  type FeatureFlagsRootState,
  type ResolvedFeatureFlags,
  selectFeatureFlag,
} from './feature-flags.ts'

export function useFeature<Id extends FeatureId>(id: Id): FeatureFlag<FeatureParams<Id>> {
  return useSelector((state: FeatureFlagsRootState) => selectFeatureFlag(state, id))
}

export function useResolvedFeatureFlags(): ResolvedFeatureFlags {
  return useSelector((state: FeatureFlagsRootState) => state.featureFlags.resolved)
}

type FeatureToggleProps = { featureId: FeatureId; fallback?: ReactNode; children: ReactNode }

export function FeatureToggle({ featureId, fallback, children }: FeatureToggleProps): ReactNode {
  return useFeature(featureId).enabled ? children : fallback
}

/** Which parts of the newer wallet layout are shown. */
export function useWallet40Flags(platform: 'desktop' | 'mobile') {
  const { enabled, params = {} } = useFeature(
    platform === 'desktop' ? 'zvwWallet40' : 'zvnWallet40',
  )
  const shown = (param: keyof typeof params) => enabled && Boolean(params[param])
  return {
    isEnabled: enabled,
    shouldUseLazyOnboarding: shown('lazyOnboarding'),
    shouldDisplayAssetSection: shown('assetSection'),
    shouldDisplayBrazePlacement: shown('brazePlacement'),
    shouldDisplayOperationsList: shown('operationsList'),
    shouldDisplayAggregatedAssets: shown('aggregatedAssets'),
    shouldDisplayMyWallet: platform === 'desktop' || shown('myWallet'),
    shouldDisplayAssetDiscoverability: shown('assetDiscoverability'),
    shouldDisplayEarnUpselling: shown('earnUpselling'),
    shouldDisplayEarnSimulator: shown('earnSimulator'),
  }
}
