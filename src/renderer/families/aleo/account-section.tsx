import type { AccountLike } from '#core/model/account.ts'
import { PrivateBalanceSection } from './private-balance/private-balance-section.tsx'
import { StakingSection } from './staking/staking-section.tsx'

export default function AleoAccountSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account') return null
  return (
    <>
      <PrivateBalanceSection account={account} />
      <StakingSection account={account} />
    </>
  )
}
