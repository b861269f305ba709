import { getAccountUnit } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { TransactionConfirmField } from '#design/older/steps/confirm-transaction.tsx'

type Props = { account: AccountLike; label: string; amount: BigNumber }

/** Written as the device writes it, to be compared: in discreet mode too. */
export const AmountOnDevice = ({ account, label, amount }: Props) => (
  <TransactionConfirmField label={label}>
    <FormattedAmount
      val={amount}
      unit={getAccountUnit(account)}
      showCode
      disableRounding
      alwaysShowValue
      ff="Inter|Medium"
      fontSize={3}
    />
  </TransactionConfirmField>
)
