import { useId } from 'react'
import type { BitcoinTransaction } from '#coins/bitcoin/transaction.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'

export type FeeFieldProps = {
  account: Account
  transaction: BitcoinTransaction
  onChange(transaction: BitcoinTransaction): void
}

export function FeePerByteField(props: FeeFieldProps & { status: TransactionStatus }) {
  const { account, transaction, onChange, status } = props
  const { t } = useTranslation()
  const id = useId()
  const bridge = useAccountBridge<BitcoinTransaction>(account)
  const unit = account.currency.units.at(-1) as Unit
  const { feePerByte, networkInfo } = transaction
  return (
    <Box flow={1}>
      <Label htmlFor={id}>{t('fees.feesAmount')}</Label>
      <CurrencyAmountInput
        id={id}
        data-testid="currency-textbox"
        unit={unit}
        value={feePerByte}
        loading={!feePerByte}
        allowZero
        renderRight={t('send.steps.details.unitVByte', { unit: unit.code })}
        // Until the network's fees are known, their absence is the only error.
        error={networkInfo ? status.errors.feePerByte : undefined}
        onChange={typed =>
          onChange(bridge.updateTransaction(transaction, { feePerByte: typed, feesStrategy: null }))
        }
      />
    </Box>
  )
}
