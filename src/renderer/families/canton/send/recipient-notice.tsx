import { useEffect, useEffectEvent } from 'react'
import { countCoins, getCantonResources, TOO_MANY_COINS } from '#coins/canton/account.ts'
import type { Account } from '#core/model/account.ts'
import { useSendFlowState } from '#renderer/screens/send/flow/flow-context.tsx'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { ManyCoinsBanner } from '../coins/many-coins-banner.tsx'
import { OnboardBanner } from '../onboarding/onboard-banner.tsx'

type Props = { account: Account; onBlockedChange(isBlocked: boolean): void }

/** What must be done before the account can pay. */
export default function RecipientNotice({ account, onBlockedChange }: Props) {
  const latest = useStoredAccount(account)
  const { account: chosen, parentAccount } = useSendFlowState().state.account
  const holder = chosen?.type === 'TokenAccount' ? chosen : latest
  const isOnboarded = !!getCantonResources(latest)?.isOnboarded
  const hasTooMany = countCoins(holder, parentAccount && latest) >= TOO_MANY_COINS
  const isBlocked = !isOnboarded || hasTooMany

  const report = useEffectEvent(onBlockedChange)
  useEffect(() => {
    report(isBlocked)
    return () => report(false)
  }, [isBlocked])

  if (!isOnboarded) return <OnboardBanner account={latest} />
  return <ManyCoinsBanner account={holder} parentAccount={parentAccount ? latest : null} />
}
