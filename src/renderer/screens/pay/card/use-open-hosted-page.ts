import { useNavigate } from 'react-router'
import { getEnv } from '#core/env/env.ts'
import { buildHostedUrl } from '#packages/pay/flow-pay-card/hosted-url.ts'

export type HostedPage = 'account' | 'order' | 'pin' | 'wallets' | 'withdraw'

/** Leads to what the issuer does on pages of its own. Nothing where they are not configured. */
export function useOpenHostedPage(page: HostedPage): (() => void) | undefined {
  const navigate = useNavigate()
  const base = getEnv('CARD_BAANX_HOSTED_UI')
  if (!base) return undefined
  return () =>
    void navigate(`/card/${getEnv('CARD_BAANX_HOSTED_MANIFEST_ID')}`, {
      state: { goToURL: buildHostedUrl(`${base}/`, page), fromPayTab: true },
    })
}
