import { getTransferFee, type SolanaTransaction } from '#coins/solana/transaction.ts'
import { getAccountCurrency, getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { Amount } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { AmountOnDevice } from '../amount-on-device.tsx'

// The issuer of a token may keep a part of each transfer, on top of what arrives.

type Props = {
  account: AccountLike
  transaction: TransactionCommon & Pick<SolanaTransaction, 'transferFee'>
}

export function SolanaTokenTransferFeesRow({ account, transaction }: Props) {
  const { t } = useTranslation()
  const transferFee = getTransferFee(transaction)
  if (!transferFee?.feeBps) return null
  return (
    <SummaryRow label={t('solana.token.transferFees.transferFeesLabel')}>
      <Amount
        amount={new BigNumber(transferFee.transferFee)}
        unit={getAccountUnit(account)}
        currency={getAccountCurrency(account)}
      />
    </SummaryRow>
  )
}

export function SolanaTransferFeesHint({ account, transaction }: Props) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const transferFee = getTransferFee(transaction)
  if (!transferFee?.feeBps) return null
  const fee = formatCurrencyUnit(getAccountUnit(account), new BigNumber(transferFee.transferFee), {
    showCode: true,
    disableRounding: true,
    locale,
  })
  return (
    <p data-testid="solana-token-transfer-fees-hint" className="body-3 text-muted">
      {t('solana.token.transferFees.feesHint', {
        percent: transferFee.feeBps / 100,
        transferFee: fee,
      })}
    </p>
  )
}

export function SolanaTransferFeeDeviceField({
  account,
  transaction,
  field,
}: Props & { field: DeviceTransactionField }) {
  const transferFee = getTransferFee(transaction)
  return (
    transferFee && (
      <AmountOnDevice
        account={account}
        label={field.label}
        amount={new BigNumber(transferFee.transferFee)}
      />
    )
  )
}
