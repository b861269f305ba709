import { base64 } from '@scure/base'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { readAddress, toAccountAddress } from '../address.ts'
import { StellarAssetRequired, StellarMuxedAccountNotExist } from '../errors.ts'
import { getMemo } from '../memo.ts'
import { fetchAccount } from '../node/accounts.ts'
import { fetchFeeStats } from '../node/fees.ts'
import { fetchLastLedger } from '../node/ledgers.ts'
import {
  encodeTransaction,
  type StellarAsset,
  type StellarOperation,
} from './encode-transaction.ts'

/** In seconds. Later, the ledger can never take the payment any more. */
const LIFETIME = 300
/** A ledger closes about every five seconds. Should they become faster, there is some room. */
const MOST_LEDGERS = LIFETIME / 3

/** What the device signs, in base64. */
export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender, sequence } = intent
  const [operation, number, fee, ledger] = await Promise.all([
    buildOperation(context, intent),
    sequence ?? getNextSequence(context, sender),
    customFees?.value || fetchFeeStats(context).then(({ recommendedFee }) => recommendedFee),
    fetchLastLedger(context),
  ])
  checkChainTime(ledger.time)
  const validUntil = BigInt(Math.floor(ledger.time.getTime() / 1000) + LIFETIME)
  const memo = getMemo(intent)
  const payload = { sender, fee, sequence: number, validUntil, memo, operation }
  return {
    transaction: base64.encode(encodeTransaction(payload)),
    validUntilHeight: ledger.height + MOST_LEDGERS,
  }
}

export async function getNextSequence(context: CoinApiContext, address: string): Promise<bigint> {
  const account = await fetchAccount(context, address)
  if (!account) throw new Error(`${address} has no account on the ledger`)
  return BigInt(account.sequence) + 1n
}

async function buildOperation(context: CoinApiContext, intent: Intent): Promise<StellarOperation> {
  const { type, recipient, amount } = intent
  const asset = findAsset(intent)
  if (type === 'changeTrust') {
    if (!asset) throw new StellarAssetRequired()
    return { type, asset }
  }
  // Only coins open an account: who has none cannot take an asset, and the ledger refuses it.
  if (asset || (await fetchAccount(context, toAccountAddress(recipient)))) {
    return { type: 'payment', recipient, amount, asset }
  }
  if (readAddress(recipient)?.id !== undefined) throw new StellarMuxedAccountNotExist()
  return { type: 'createAccount', recipient, amount }
}

function findAsset({ asset }: Intent): StellarAsset | undefined {
  const { type, assetReference: code, assetOwner: issuer } = asset
  if (type === 'native') return undefined
  if (!code || !issuer) throw new StellarAssetRequired()
  return { code, issuer }
}
