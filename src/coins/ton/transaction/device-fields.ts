import { getAccountUnit, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { JETTON_TRANSFER_COINS } from '../amounts.ts'
import type { TonTransaction } from '../transaction.ts'

export const getTonDeviceTransactionConfig: DeviceReview = ({
  account,
  parentAccount,
  transaction,
}) => {
  const { recipient, useAllAmount, comment }: TonTransaction = transaction
  const coins = toBigNumber(JETTON_TRANSFER_COINS)
  const amounts: DeviceTransactionField[] = hasTokenAccountType(account)
    ? [
        { type: 'amount', label: 'Jetton amount' },
        textField(
          'Amount',
          parentAccount ? formatExactAmount(getAccountUnit(parentAccount), coins) : '0.1',
        ),
      ]
    : [
        useAllAmount ? textField('Amount', 'ALL YOUR TONs') : { type: 'amount', label: 'Amount' },
        { type: 'fees', label: 'Fee' },
      ]
  return [
    { type: 'address', label: 'To', address: recipient },
    ...amounts,
    ...(comment?.text && !comment.isEncrypted ? [textField('Comment', comment.text)] : []),
  ]
}
