import type { Transaction } from '@solana/kit'
import { ReviewedPaymentChanged, UnfitAppTransaction } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { DEFAULT_SOLANA_FEE } from '../default-fee.ts'
import { getRawTransaction, type SolanaIntent } from '../intent.ts'
import { type Blockhash, getFeeForMessage, getLatestBlockhash } from '../node/ask-node.ts'
import { isValidSolanaAddress } from '../node/programs.ts'
import { findMint } from '../node/token-lookups.ts'
import {
  compileMessage,
  getFeePayer,
  getRecentBlockhash,
  hasRealSignature,
  readTransaction,
  withBlockhash,
  writeMessage,
  writeTransaction,
} from './combine.ts'
import { buildInstructions } from './craft/build-instructions.ts'
import { chooseCommand } from './craft/choose-command.ts'
import type { SolanaCommand } from './craft/commands.ts'
import { getTokenAccountRent } from './craft/token-account-size.ts'

/** A blockhash lives for 150 blocks. Slots without a block make it live a little longer. */
const LIFETIME_IN_SLOTS = 1000

export async function craftTransaction(
  context: CoinApiContext,
  intent: SolanaIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender } = intent
  if (!isValidSolanaAddress(sender)) throw new Error('Invalid sender address')
  const raw = getRawTransaction(intent)
  if (raw) {
    const given = readTransaction(raw)
    checkFeePayer(given, sender)
    const latest = await getLatestBlockhash(context)
    return finish(context, refreshBlockhash(given, latest), latest, customFees)
  }
  const command = await chooseCommand(context, intent)
  if (customFees) await requireRent(context, command, customFees)
  const instructions = buildInstructions(command)
  // Last, since it ages.
  const latest = await getLatestBlockhash(context)
  return finish(context, compileMessage(sender, instructions, latest), latest, customFees)
}

/** To open an account for the recipient's tokens costs far more than to send them. */
async function requireRent(
  context: CoinApiContext,
  command: SolanaCommand,
  { value }: Fees,
): Promise<void> {
  const isOpening =
    command.kind === 'token.transfer' &&
    command.recipientDescriptor.shouldCreateAsAssociatedTokenAccount
  const mint = isOpening && (await findMint(context, command.mintAddress))
  if (mint && value < (await getTokenAccountRent(context, mint))) throw new ReviewedPaymentChanged()
}

async function finish(
  context: CoinApiContext,
  transaction: Transaction,
  { slot, lastValidBlockHeight }: Blockhash,
  customFees: Fees | undefined,
): Promise<Crafted> {
  const fee = customFees?.value ?? (await getFeeForMessage(context, writeMessage(transaction)))
  return {
    transaction: writeTransaction(transaction),
    validUntilHeight: slot + LIFETIME_IN_SLOTS,
    details: {
      recentBlockhash: getRecentBlockhash(transaction),
      lastValidBlockHeight,
      estimatedFee: String(fee ?? DEFAULT_SOLANA_FEE),
    },
  }
}

/** Signatures of others hold for the blockhash that they have signed. */
export function refreshBlockhash(transaction: Transaction, { blockhash }: Blockhash): Transaction {
  return hasRealSignature(transaction) ? transaction : withBlockhash(transaction, blockhash)
}

/** For a transaction that an embedded app has built, which is signed as it is. */
export async function craftRawTransaction(
  _context: CoinApiContext,
  raw: string,
  sender?: string,
): Promise<Crafted> {
  if (!raw.trim()) throw new UnfitAppTransaction('Empty raw transaction')
  const transaction = readTransaction(raw)
  if (sender) checkFeePayer(transaction, sender)
  return {
    transaction: raw,
    details: { recentBlockhash: getRecentBlockhash(transaction) },
  }
}

function checkFeePayer(transaction: Transaction, sender: string): void {
  const payer = getFeePayer(transaction)
  if (payer && payer !== sender) {
    throw new UnfitAppTransaction('Sender does not match transaction fee payer')
  }
}
