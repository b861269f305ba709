import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { PrivateBalanceSection } from './private-balance/private-balance-section.tsx'
import { StakingSection } from './staking/staking-section.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

export default function AleoAccountSection({ account, parentAccount }: Props) {
  return (
    <>
      <PrivateBalanceSection
        account={account}
        mainAccount={getMainAccount(account, parentAccount)}
      />
      {account.type === 'Account' && <StakingSection account={account} />}
    </>
  )
}
