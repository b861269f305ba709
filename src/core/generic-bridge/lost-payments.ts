import { defineError } from '#core/errors/typed-error.ts'
import type { Asset, GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isTransactionIntent } from './transaction-intent.ts'

/** Nobody has a key for the recipient's address. */
export const PaymentToNobody = defineError('PaymentToNobody')
/** Few contracts can give back what was sent to them. */
export const PaymentToTokenContract = defineError('PaymentToTokenContract')
/** What an issuer gets back is taken out of the world. Some do buy it back. */
export const PaymentToIssuer = defineError('PaymentToIssuer')

const nobodys = [
  // Zero, the chains' own contracts, and 0x…dead.
  /^0x0*[0-9a-f]{0,4}$/i,
  // TON's zero address, in its forms.
  /^(?:[EU]QA{40}|0:0{64}$)/,
  // Stellar's key of zeros.
  /^GA{52}WHF$/,
  // Algorand's.
  /^A{52}Y5HFKQ$/,
  // Tron's zero, from which its explorers show new tokens to come, and XRP's zero and one.
  /^T9yD14Nj9j7xAB4dbGeiX9h8unkKHxuWwb$/,
  /^r{20,21}(?:hoLvTp|BZbvji)$/,
  // Solana's system program and incinerator.
  /^(?:1{32}|1nc1nerator1{31})$/,
]

/**
 * Adds a warning to a payment that nobody could get back: the first, since many screens show no other.
 * People also copy the address of another token that they hold.
 */
export function warnOfLoss(
  { mode = 'send' }: GenericTransaction,
  intent: Intent,
  status: IntentStatus,
  heldAssets: Asset[],
): IntentStatus {
  // Stakes and calls of contracts do go to such addresses.
  const isPlain = mode === 'send' && isTransactionIntent(intent) && !hasCalldata(intent)
  const recipient = isPlain && !status.errors.recipient ? findLoss(intent, heldAssets) : undefined
  if (!recipient) return status
  const { recipient: _lesser, ...others } = status.warnings
  return { ...status, warnings: { recipient, ...others } }
}

function hasCalldata({ asset, data }: Intent): boolean {
  const value = data && 'value' in data ? data.value : undefined
  return asset.type === 'native' && value instanceof Uint8Array && value.length > 0
}

function findLoss({ sender, recipient, asset }: Intent, heldAssets: Asset[]): Error | undefined {
  if (nobodys.some(form => form.test(recipient))) return new PaymentToNobody()
  // A contract refuses coins, or changes them into its token.
  if (asset.type === 'native') return undefined
  const isRecipient = (address: string) =>
    !!address && address.toLowerCase() === recipient.toLowerCase()
  if ([asset, ...heldAssets].some(one => isRecipient(getContract(one)))) {
    return new PaymentToTokenContract()
  }
  const { assetOwner = '' } = asset
  // In some families, the owner is who holds the token.
  return isRecipient(assetOwner) && !isRecipient(sender) ? new PaymentToIssuer() : undefined
}

/** Some chains name a token by its contract's address and more. */
const getContract = ({ assetReference = '' }: Asset): string => assetReference.split(/::?/)[0] ?? ''
