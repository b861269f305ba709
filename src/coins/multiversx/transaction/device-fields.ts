import { resolveTokenAccountId } from '#core/accounts/account-id.ts'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { MultiversxTransaction } from '../transaction.ts'

export const getMultiversxDeviceFields: DeviceReview = async o => {
  const { mode = 'send', recipient, subAccountId }: MultiversxTransaction = o.transaction
  const fee = o.status.estimatedFees.isZero() ? [] : [{ type: 'fees', label: 'Fee' } as const]
  if (subAccountId) {
    const { token } = await resolveTokenAccountId(subAccountId)
    return [
      ...(token
        ? [
            { type: 'text', label: 'Token', value: token.name } as const,
            { type: 'amount', label: 'Value' } as const,
          ]
        : []),
      { type: 'address', label: 'Receiver', address: recipient },
      ...fee,
    ]
  }
  const moved = { type: 'amount', label: 'Amount' } as const
  if (mode === 'send') {
    return [{ type: 'address', label: 'Receiver', address: recipient }, moved, ...fee]
  }
  const nothing = formatExactAmount(getAccountUnit(o.account), new BigNumber(0))
  return [
    { type: 'multiversx.validatorName', label: 'Validator', address: recipient },
    mode === 'delegate' ? moved : { type: 'text', label: 'Amount', value: nothing },
    ...fee,
  ]
}
