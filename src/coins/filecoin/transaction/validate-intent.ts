import { checkIntent, findRecipientError } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { findEthereumForm, readFilecoinAddress, toFilecoinText } from '../address.ts'
import { InvalidRecipientForTokenTransfer } from '../errors.ts'

export function validateIntent(
  _context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const { sender, recipient, asset } = intent
  const addresses = { sender: toFilecoinText(sender), recipient: toFilecoinText(recipient) }
  const isValid = readFilecoinAddress(recipient) !== undefined
  const cannotTake = isValid && asset.type !== 'native' && !findEthereumForm(recipient)
  return checkIntent(intent, balances, customFees, {
    recipient: cannotTake
      ? new InvalidRecipientForTokenTransfer()
      : findRecipientError({ ...intent, ...addresses }, isValid),
  })
}
