import { checkIntent, findRecipientError, readFunds } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isVechainAddress, toChecksumAddress } from '../address.ts'
import { ImpossibleToCalculateAmountAndFees, NotEnoughVTHO } from '../errors.ts'
import { vthoAsset } from '../vtho.ts'

export function validateIntent(
  _context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const { sender, recipient } = intent
  const addresses = { sender: toChecksumAddress(sender), recipient: toChecksumAddress(recipient) }
  const { held } = readFunds({ asset: vthoAsset }, balances)
  const isPayable = (customFees?.value ?? 0n) <= held
  const status = checkIntent(intent, balances, customFees, {
    recipient: findRecipientError({ ...intent, ...addresses }, isVechainAddress(recipient)),
    amount: isPayable ? undefined : new NotEnoughVTHO(),
  })
  const isRefused = customFees?.parameters?.gas === 0n && Object.keys(status.errors).length === 0
  if (!isRefused) return status
  return { ...status, errors: { amount: new ImpossibleToCalculateAmountAndFees() } }
}
