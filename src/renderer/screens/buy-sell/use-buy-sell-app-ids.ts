import { useMemo } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { BUY_SELL_UI_APP_IDS } from '#wallet-api/manifests/platform-constants.ts'

/** The apps that compare providers; all others are providers. */
export function useBuySellAppIds(): string[] {
  const manifestId = useFeature('buySellUi').params?.manifestId
  return useMemo(
    () => (manifestId ? [...BUY_SELL_UI_APP_IDS, manifestId] : BUY_SELL_UI_APP_IDS),
    [manifestId],
  )
}
