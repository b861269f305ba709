import { defaultFeatureFlags } from '#core/feature-flags/default-feature-flags.ts'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'

export type Service = 'perps' | 'borrow'

/** Services that the portfolio leads to, in the order that the flag gives. */
export function useServicesEntryPoints(): { isEnabled: boolean; services: Service[] } {
  const { enabled, params } = useFeature('entryPointsServices')
  const { shouldDisplayAssetSection } = useWallet40Flags('desktop')
  const isAvailable: Record<Service, boolean> = {
    perps: useFeature('kfbPerpsKovaApp').enabled,
    borrow: useFeature('kfbBorrowKovaApp').enabled,
  }
  const isEnabled = enabled && shouldDisplayAssetSection
  const wanted = params?.services ?? defaultFeatureFlags.entryPointsServices.params?.services ?? []
  const isService = (id: string): id is Service => Object.hasOwn(isAvailable, id)
  return {
    isEnabled,
    services: isEnabled
      ? [...new Set(wanted)].filter(isService).filter(service => isAvailable[service])
      : [],
  }
}
