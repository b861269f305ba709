import { useEffect, useState } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { useDebounce } from '#core/async/use-debounce.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useAccountUnit } from '../../host/host.ts'
import { FormattedAmount, type FormattedAmountProps } from '../form/formatted-amount.tsx'

type Spending = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction?: TransactionCommon | null | undefined
}

export type SpendableAmountProps = Partial<Spending> &
  Pick<FormattedAmountProps, 'prefix' | 'showAllDigits' | 'disableRounding'>

/** The most that an account can send in this transaction. */
export function SpendableAmount({ account, ...props }: SpendableAmountProps) {
  if (!account) return null
  // Nothing of one account's estimate may show for another.
  return <Estimate key={`${props.parentAccount?.id} ${account.id}`} account={account} {...props} />
}

function Estimate(props: SpendableAmountProps & Spending) {
  const { account, parentAccount, transaction, ...amount } = props
  const spendable = useMaxSpendable({ account, parentAccount, transaction })
  const unit = useAccountUnit(account)
  if (!spendable) return '-'
  return (
    <FormattedAmount
      {...amount}
      width="auto"
      color="neutral.c100"
      val={spendable}
      unit={unit}
      showCode
    />
  )
}

/** Follows the transaction once it has stayed the same for half a second. */
function useMaxSpendable({ account, parentAccount, transaction }: Spending) {
  const settled = useDebounce(transaction, 500)
  const [spendable, setSpendable] = useState<BigNumber>()

  useEffect(() => {
    const estimate = async () => {
      const bridge = await getAccountBridge(account, parentAccount)
      return bridge.estimateMaxSpendable({
        account,
        ...(parentAccount && { parentAccount }),
        ...(settled && { transaction: settled }),
      })
    }
    // The last estimate stays: the form itself says what is wrong.
    const estimating = askUntilAnswered(estimate, () => {}).subscribe(setSpendable)
    return () => estimating.unsubscribe()
  }, [account, parentAccount, settled])

  return spendable
}
