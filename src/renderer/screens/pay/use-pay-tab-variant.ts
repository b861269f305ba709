import { useFeature } from '#core/feature-flags/use-feature.tsx'

export type PayTabVariant = 'native' | 'kovaApp' | 'disclaimer' | 'hidden'

/** Which form of the payment card the pay tab shows. */
export function usePayTabVariant(): PayTabVariant {
  const { enabled, params } = useFeature('zvwPayTab')
  if (!enabled) return 'hidden'
  if (params?.card_native) return 'native'
  if (params?.card_kova_app) return 'kovaApp'
  return params?.card_disclaimer ? 'disclaimer' : 'hidden'
}
