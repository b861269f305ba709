import type { AccountLike } from '#core/model/account.ts'
import StakingSection from './staking/staking-section.tsx'
import { AcceptTokenSection } from './tokens/accept-token-section.tsx'

export default function AccountSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account') return null
  return (
    <>
      <StakingSection account={account} />
      <AcceptTokenSection account={account} />
    </>
  )
}
