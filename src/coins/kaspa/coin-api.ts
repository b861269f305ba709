import { InvalidAddress, NotEnoughBalance, RecipientRequired } from '#core/errors/coin-errors.ts'
import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import { buildIntentStatus } from '#core/generic-bridge/intent-status.ts'
import type {
  Balance,
  Block,
  BlockInfo,
  BlockTransaction,
  CoinApi,
  CoinApiContext,
  Fees,
  IntentStatus,
} from '#core/model/coin-api.ts'
import { isKaspaAddress } from './address.ts'
import { listOperations } from './history/list-operations.ts'
import {
  fetchBalance,
  fetchBlock,
  fetchLastBlock,
  type NodeBlock,
  type NodeTransaction,
} from './node/indexer.ts'
import {
  findSubmittedTransaction,
  hashSignedTransaction,
  submitSignedTransaction,
} from './transaction/broadcast.ts'
import {
  combine,
  craftTransaction,
  estimateFees,
  type KaspaIntent,
} from './transaction/craft-transaction.ts'

/** The chain for callers that know one address only; accounts have a bridge of their own. */
export const createLocalKaspaApi = (): CoinApi<KaspaIntent> => ({
  ...createBaseCoinApi(),
  lastBlock: async () => toBlockInfo(await fetchLastBlock()),
  getBlockInfo: async (_context, height) => toBlockInfo(await fetchBlock(height, false)),
  getBlock: async (_context, height) => toBlock(await fetchBlock(height, true)),
  getBalance: withoutOptions(async (_context, address) => {
    const value = BigInt((await fetchBalance(address)).toFixed())
    return [{ value, asset: { type: 'native' } }]
  }),
  listOperations,
  validateAddress: (_context, address) => isKaspaAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine,
  broadcast: (_context, signed) => submitSignedTransaction(signed),
  hashOf: (_context, signed) => hashSignedTransaction(signed),
  findBroadcast: (_context, signed) => findSubmittedTransaction(signed),
})

function toBlockInfo({ header, verboseData }: NodeBlock): BlockInfo {
  const { blueScore, timestamp } = header
  return { height: Number(blueScore), hash: verboseData.hash, time: new Date(Number(timestamp)) }
}

function toBlock(block: NodeBlock): Block {
  return { info: toBlockInfo(block), transactions: (block.transactions ?? []).map(toTransaction) }
}

function toTransaction({ verboseData, outputs, mass }: NodeTransaction): BlockTransaction {
  const { transactionId: hash, computeMass } = verboseData
  return {
    hash,
    failed: false,
    operations: outputs.flatMap(({ amount = 0, verboseData }) => {
      const address = verboseData?.scriptPublicKeyAddress
      if (!address) return []
      return [{ type: 'transfer', address, asset: { type: 'native' }, amount: BigInt(amount) }]
    }),
    fees: 0n,
    details: { ...(mass && { mass }), ...(computeMass && { computeMass }) },
  }
}

function validateIntent(
  _context: CoinApiContext,
  intent: KaspaIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const fee = customFees?.value ?? 0n
  const { value = 0n, locked = 0n } = balances.find(({ asset }) => asset.type === 'native') ?? {}
  const available = value - locked
  const { recipient, useAllAmount } = intent
  const rest = available > fee ? available - fee : 0n
  const amount = useAllAmount ? rest : intent.amount
  const isTooMuch = amount + fee > available || (useAllAmount && amount === 0n)
  return buildIntentStatus({ ...intent, amount }, fee, {
    recipient: findRecipientError(recipient),
    amount: (useAllAmount || amount > 0n) && isTooMuch ? new NotEnoughBalance() : undefined,
  })
}

export function findRecipientError(recipient: string, currencyName = 'Kaspa'): Error | undefined {
  if (!recipient) return new RecipientRequired()
  return isKaspaAddress(recipient) ? undefined : new InvalidAddress(undefined, { currencyName })
}
