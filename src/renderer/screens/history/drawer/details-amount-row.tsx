import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAccountUnit } from '#design/host/host.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { DetailsRow } from './details-row.tsx'

type Props = {
  account: AccountLike
  label: ReactNode
  /** In the smallest unit, or as an operation's `extra` keeps it. */
  amount: BigNumber | string
}

export const DetailsAmountRow = ({ account, label, amount }: Props) => (
  <DetailsRow label={label}>
    <CurrencyUnitValue
      showCode
      disableRounding
      unit={useAccountUnit(account)}
      value={new BigNumber(amount)}
    />
  </DetailsRow>
)
