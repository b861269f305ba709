import { checkIntent, findRecipientError } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { isAleoAddress } from '../address.ts'
import { canSendAleo } from '../config.ts'
import { AleoServiceMissing } from '../errors.ts'
import type { AleoIntent } from './craft-transaction.ts'

export function validateIntent(
  { currencyId }: CoinApiContext,
  intent: AleoIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const isPayment = ['transfer_public', 'transfer_private'].includes(intent.type)
  return checkIntent(intent, balances, customFees, {
    recipient: canSendAleo(currencyId)
      ? isPayment
        ? findRecipientError(intent, isAleoAddress(intent.recipient))
        : undefined
      : new AleoServiceMissing(),
  })
}
