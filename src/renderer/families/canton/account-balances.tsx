import { getCantonResources } from '#coins/canton/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { isCoinOffer } from './offers/use-offer-amount.ts'

/** What others have not accepted in time, and the user can take back. */
function getWithdrawable(account: Account): BigNumber {
  const expired = getCantonResources(account)?.pendingTransferProposals.filter(
    offer =>
      offer.sender === account.freshAddress &&
      isCoinOffer(account, offer) &&
      Date.now() > offer.expires_at_micros / 1000,
  )
  return BigNumber.sum(0, ...(expired ?? []).map(({ amount }) => amount))
}

export default function AccountBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type === 'Account' && !getCantonResources(account)?.isOnboarded) return null
  const texts = 'families.canton.account'
  const column = (name: string, value: BigNumber) => ({
    label: t(`${texts}.${name}`),
    tooltip: t(`${texts}.${name}Tooltip`),
    value,
    isOptional: true,
  })
  return (
    <BalanceColumns
      account={account}
      columns={[
        column('lockedBalance', account.balance.minus(account.spendableBalance)),
        column(
          'withdrawableBalance',
          account.type === 'Account' ? getWithdrawable(account) : new BigNumber(0),
        ),
      ]}
    />
  )
}
