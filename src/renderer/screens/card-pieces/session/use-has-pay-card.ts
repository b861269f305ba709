import { getEnv } from '#core/env/env.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'

/** Whether the wallet itself has the card's screens. Without an issuer, they could not work. */
export function useHasPayCard(): boolean {
  const { enabled, params } = useFeature('zvwPayTab')
  const isConfigured = [getEnv('CARD_BAANX_API_URL'), getEnv('CARD_OAUTH_REDIRECT_URI')].every(
    Boolean,
  )
  return Boolean(enabled && params?.card_native && isConfigured)
}
