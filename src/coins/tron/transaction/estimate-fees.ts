import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { isTronAddress } from '../address.ts'
import { ESTIMATION_RECIPIENT } from '../config.ts'
import { getMemo, isContractToken, type TronIntent } from '../intent.ts'
import { type AccountResources, fetchAccount, fetchResources } from '../node/accounts.ts'
import { fetchPrices, type Prices } from '../node/prices.ts'
import { buildContract } from './build-contract.ts'
import { encodeSigned, encodeTransaction } from './encode-transaction.ts'
import { tryTransfer } from './try-transfer.ts'

// In sun: for when a node does not answer.
export const PESSIMISTIC_TRC20_FEE = 13_740_900n
const PESSIMISTIC_BASE_FEE = 1_100_000n
const PESSIMISTIC_BANDWIDTH_FEE = 270_000n
const PESSIMISTIC_MEMO_FEE = 1_000_000n

const MAX_RESULT_BYTES = 64
const SIGNATURE_BYTES = 65

/** As many as the signed transaction will take on the chain, where each of them has its price. */
function countBytes(intent: TronIntent): number {
  const now = Date.now()
  const raw = encodeTransaction({
    contract: buildContract({ ...intent, recipient: findRecipient(intent) }),
    blockId: 'ff'.repeat(32),
    expiration: now,
    timestamp: now,
    memo: getMemo(intent),
    feeLimit: isContractToken(intent) ? PESSIMISTIC_TRC20_FEE : undefined,
  })
  return encodeSigned(raw, new Uint8Array(SIGNATURE_BYTES)).length + MAX_RESULT_BYTES
}

const findRecipient = ({ recipient }: TronIntent): string =>
  isTronAddress(recipient) ? recipient : ESTIMATION_RECIPIENT

export async function estimateFees(context: CoinApiContext, intent: TronIntent): Promise<Fees> {
  const bytes = BigInt(countBytes(intent))
  try {
    return await estimateWithNode(context, intent, bytes)
  } catch (error) {
    context.logger('tron/estimateFees', 'falling back to pessimistic constants', { err: error })
    return guessFees(intent)
  }
}

async function estimateWithNode(
  context: CoinApiContext,
  intent: TronIntent,
  bytes: bigint,
): Promise<Fees> {
  const [resources, prices, isNewAccount, energy] = await Promise.all([
    fetchResources(context, intent.sender),
    fetchPrices(context),
    opensAccount(context, intent),
    estimateEnergy(context, intent),
  ])
  if (energy === undefined) return guessFees(intent)
  const missingEnergy = positive(energy - positive(resources.energyLimit - resources.energyUsed))
  const memoFee = getMemo(intent) ? prices.memo : 0n
  const bandwidthFee = priceBytes(bytes, spendOnWaiting(resources, intent), prices, isNewAccount)
  const value = bandwidthFee + missingEnergy * prices.energy + memoFee
  if (!isContractToken(intent)) return { value }
  // Another payment may make this one dearer before it is its turn.
  return { value, parameters: { feeLimit: (energy * prices.energy * 12n) / 10n } }
}

/** The node counts what a block has. Where nothing is left for a fee, the payment would be refused. */
function spendOnWaiting(resources: AccountResources, { data }: TronIntent): AccountResources {
  const bytes = BigInt(data?.waitingBytes ?? 0)
  const { netUsed, freeNetUsed } = resources
  return { ...resources, netUsed: netUsed + bytes, freeNetUsed: freeNetUsed + bytes }
}

/** All bytes come from what is staked or from what is free: the chain never takes some from each. */
function priceBytes(
  bytes: bigint,
  { netLimit, netUsed, freeNetLimit, freeNetUsed }: AccountResources,
  prices: Prices,
  isNewAccount: boolean,
): bigint {
  const isStaked = bytes <= netLimit - netUsed
  if (isNewAccount) return prices.newAccount + (isStaked ? 0n : prices.newAccountBytes)
  return isStaked || bytes <= freeNetLimit - freeNetUsed ? 0n : bytes * prices.byte
}

/**
 * What the account lacks in TRX for the bytes of two such payments. Each of them fits whole into what is
 * staked or into what is free, or all of it is paid for.
 */
export async function priceMissingBytes(
  context: CoinApiContext,
  intent: TronIntent,
): Promise<bigint> {
  const { sender } = intent
  const [resources, prices, account] = await Promise.all([
    fetchResources(context, sender),
    fetchPrices(context),
    fetchAccount(context, sender),
  ])
  const { netLimit, netUsed, freeNetLimit, freeNetUsed } = spendOnWaiting(resources, intent)
  const bytes = BigInt(countBytes(intent))
  const covered =
    positive(netLimit - netUsed) / bytes + positive(freeNetLimit - freeNetUsed) / bytes
  return positive(positive(2n - covered) * bytes * prices.byte - BigInt(account?.balance ?? 0))
}

/** Tokens that are contracts keep their own accounts. */
async function opensAccount(context: CoinApiContext, intent: TronIntent): Promise<boolean> {
  const { type, recipient } = intent
  if (type !== 'send' || isContractToken(intent) || !isTronAddress(recipient)) return false
  return !(await fetchAccount(context, recipient))
}

/** Nothing when the token's contract refuses: the checks of the transaction tell why. */
export async function estimateEnergy(
  context: CoinApiContext,
  intent: TronIntent,
): Promise<bigint | undefined> {
  const { sender, amount, asset } = intent
  if (intent.type !== 'send' || !isContractToken(intent) || amount <= 0n) return 0n
  const trial = await tryTransfer(context, {
    sender,
    recipient: findRecipient(intent),
    contract: asset.assetReference ?? '',
    amount,
  })
  return 'energy' in trial ? trial.energy : undefined
}

function guessFees(intent: TronIntent): Fees {
  if (intent.type === 'send' && isContractToken(intent)) {
    return { value: PESSIMISTIC_TRC20_FEE, parameters: { feeLimit: PESSIMISTIC_TRC20_FEE } }
  }
  const memoFee = getMemo(intent) ? PESSIMISTIC_MEMO_FEE : 0n
  return { value: PESSIMISTIC_BASE_FEE + PESSIMISTIC_BANDWIDTH_FEE + memoFee }
}
