import { useState } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  productTourQ2DoneSelector,
  releaseTourQ3DoneSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** False while a release tour is due: other prompts wait for the next start, also once it is over. */
export function useReleaseTourGate(): boolean {
  const { enabled, params } = useFeature('releaseTour')
  const [wasQ2Done] = useState(useAppSelector(productTourQ2DoneSelector))
  const [wasQ3Done] = useState(useAppSelector(releaseTourQ3DoneSelector))
  if (!enabled || !params?.variant) return true
  return params.variant === 'q2' ? wasQ2Done : wasQ3Done
}
