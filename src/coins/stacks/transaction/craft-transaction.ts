import type { StacksTransactionWire } from '@stacks/transactions'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { isContractPrincipal, isPoxContract, isStacksAddress } from '../address.ts'
import { STACKS_ESTIMATION_RECIPIENT } from '../config.ts'
import { StacksNotStaked } from '../errors.ts'
import { getMemo, type StacksIntent } from '../intent.ts'
import { fetchNextNonce, fetchPoxInfo } from '../node/ask-indexer.ts'
import { getStacksStakes } from '../staking/stakes.ts'
import {
  buildCoinTransfer,
  buildStakingCall,
  buildTokenTransfer,
  type StakingCall,
  type Terms,
} from './encode-transaction.ts'

/** Any key is as long as the sender's. */
const STACKS_ESTIMATION_PUBLIC_KEY =
  '0279be667ef9dcbbac55a06295ce870b07029bfcdb2dce28d959f2815b16f81798'

export async function craftTransaction(
  _context: CoinApiContext,
  intent: StacksIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender, senderPublicKey: publicKey, sequence, type, amount } = intent
  if (!publicKey) throw new Error('stacks: the key of the sender is not known')
  if ((type === 'send' || type === 'delegate') && amount <= 0n) {
    throw new Error('stacks: transaction amount must be positive')
  }
  const nonce = sequence ?? (await fetchNextNonce(sender))
  const terms = { publicKey, fee: customFees?.value ?? 0n, nonce }
  const transaction =
    type === 'send' ? await buildPayment(intent, terms) : await buildStake(intent, terms)
  return { transaction: transaction.serialize() }
}

/** As long as the real one, with what the user has not chosen yet. */
export function buildForEstimate(intent: StacksIntent): Promise<StacksTransactionWire> {
  const { type, recipient, asset, valAddress = '', data, senderPublicKey } = intent
  const publicKey = senderPublicKey ?? STACKS_ESTIMATION_PUBLIC_KEY
  const terms = { publicKey, fee: 0n, nonce: 0n }
  if (type === 'send') {
    const known = isStacksAddress(recipient) ? recipient : STACKS_ESTIMATION_RECIPIENT
    // Beside coins, a memo always takes the same room, and one that is too long cannot be written.
    const memo = asset.type === 'native' ? undefined : intent.memo
    return buildPayment({ ...intent, recipient: known, memo }, terms)
  }
  const pool = isContractPrincipal(valAddress) ? valAddress : `${STACKS_ESTIMATION_RECIPIENT}.pool`
  const numCycles = data?.numCycles ?? 1
  return buildStake({ ...intent, valAddress: pool, data: { type: '', ...data, numCycles } }, terms)
}

function buildPayment(intent: StacksIntent, terms: Terms): Promise<StacksTransactionWire> {
  const { sender, recipient, amount, asset } = intent
  const transfer = { recipient, amount, memo: getMemo(intent) }
  if (asset.type === 'native') return buildCoinTransfer(transfer, terms)
  const { assetReference: tokenId } = asset
  if (!tokenId) throw new Error('stacks: token asset requires assetReference')
  return buildTokenTransfer({ ...transfer, tokenId, sender }, terms)
}

/** The chain counts from its present height, so this is asked for at the last moment. */
async function buildStake(intent: StacksIntent, terms: Terms): Promise<StacksTransactionWire> {
  const { sender, data } = intent
  const { contract_id, current_burnchain_block_height } = await fetchPoxInfo()
  if (!isPoxContract(contract_id)) throw new UntrueChainData()
  const call = await describeStake(intent, current_burnchain_block_height)
  const { signerCalldata } = data ?? {}
  return buildStakingCall(
    { ...call, signerCalldata },
    { poxContractId: contract_id, sender },
    terms,
  )
}

async function describeStake(intent: StacksIntent, startBurnHeight: number): Promise<StakingCall> {
  const { type, sender, valAddress: pool = '', amount, data } = intent
  const { numCycles: cycles } = data ?? {}
  if (type !== 'undelegate' && !cycles) throw new Error('stacks: staking requires data.numCycles')
  if (type === 'delegate') return { mode: type, pool, amount, cycles: cycles ?? 0, startBurnHeight }
  const [stake] = await getStacksStakes(sender)
  if (!stake?.delegate) throw new StacksNotStaked()
  const known = { pool: stake.delegate }
  if (type === 'undelegate') return { mode: type, ...known }
  if (type === 'extend') return { mode: type, ...known, staked: stake.amount, cycles: cycles ?? 0 }
  throw new Error(`staking mode "${type}" is not supported`)
}
