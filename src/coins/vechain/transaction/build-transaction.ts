import { bytesToHex, randomBytes } from '@noble/hashes/utils.js'
import { writeContractWord, writeTokenTransfer } from '#core/encoding/contract-call.ts'
import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isVechainAddress } from '../address.ts'
import { getVechainChainTag, VECHAIN_ESTIMATION_RECIPIENT } from '../config.ts'
import { type Clause, fetchLeastPrice, getVechainLastBlock, tryClauses } from '../node/ask-node.ts'
import { encodeBody, findLastBlock, type VechainBody } from './encode-transaction.ts'

function buildClause({
  recipient,
  amount,
  asset,
}: Pick<Intent, 'recipient' | 'amount' | 'asset'>): Clause {
  if (asset.type === 'native') return { to: recipient, value: amount, data: '0x' }
  if (!asset.assetReference) throw new Error('A token has a contract')
  const data = `0x${writeTokenTransfer(recipient, amount)}`
  return { to: asset.assetReference, value: 0n, data }
}

/** What the network's parameters say of a unit of gas: `get(bytes32 "base-gas-price")`. */
const priceQuestion: Clause = {
  to: '0x0000000000000000000000000000506172616d73',
  value: 0n,
  data: `0x8eaa6ac0${writeContractWord('626173652d6761732d7072696365')}`,
}

const gasOf = { transaction: 5000, clause: 16_000, byte: 68, call: 15_000 }

/** The most that the clause may use. Others can change what a call costs before a block has it. */
const limitGas = ({ data }: Clause, gasUsed: number): bigint =>
  BigInt(
    gasOf.transaction +
      gasOf.clause +
      (data.length / 2 - 1) * gasOf.byte +
      (gasUsed > 0 ? gasUsed + gasOf.call : 0),
  )

export async function estimateFees(context: CoinApiContext, intent: Intent): Promise<Fees> {
  const { recipient, sender } = intent
  const clause = buildClause({
    ...intent,
    recipient: isVechainAddress(recipient) ? recipient : VECHAIN_ESTIMATION_RECIPIENT,
  })
  const [trials, prices, leastPrice] = await Promise.all([
    tryClauses(context, [clause], sender),
    tryClauses(context, [priceQuestion]),
    fetchLeastPrice(context),
  ])
  const [trial, price] = [trials[0], prices[0]]
  if (!trial || !price || price.reverted) throw new Error('The node does not tell what gas costs')
  const gas = trial.reverted ? 0n : limitGas(clause, trial.gasUsed)
  const usual = exactNumber.parse(price.data)
  const gasPriceCoef = raisePrice(usual, leastPrice)
  const raised = usual + (usual * gasPriceCoef) / MOST_PARTS
  return { value: gas * raised, parameters: { gas, gasPriceCoef } }
}

/** The price can be doubled, in so many steps. */
const MOST_PARTS = 255n

/** By how many. While blocks are full, the next ones may cost a quarter more than the last. */
function raisePrice(usual: bigint, least: bigint): bigint {
  if (least <= usual) return 0n
  const wanted = (least * 5n) / 4n - usual
  const parts = (wanted * MOST_PARTS + usual - 1n) / usual
  return parts < MOST_PARTS ? parts : MOST_PARTS
}

/** Ten minutes. */
const LIFETIME = 60

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { gas, gasPriceCoef = 0n }: { gas?: bigint; gasPriceCoef?: bigint } =
    customFees?.parameters ?? {}
  if (!gas) throw new FeeNotLoaded()
  const { hash } = await getVechainLastBlock(context)
  const body: VechainBody = {
    chainTag: getVechainChainTag(await context.config()),
    blockRef: hash.slice(0, 18),
    expiration: LIFETIME,
    clauses: [buildClause(intent)],
    gasPriceCoef: Number(gasPriceCoef),
    gas,
    dependsOn: null,
    // Tells apart payments that are equal otherwise.
    nonce: BigInt(`0x${bytesToHex(randomBytes(8))}`),
  }
  return { transaction: bytesToHex(encodeBody(body)), validUntilHeight: findLastBlock(body) }
}
