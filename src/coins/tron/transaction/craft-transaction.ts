import { bytesToHex } from '@noble/hashes/utils.js'
import { ClocksDiffer } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { TronInvalidPayloadError } from '../errors.ts'
import { getMemo, isContractToken, type TronIntent } from '../intent.ts'
import { BLOCK_TIME, fetchBlock } from '../node/blocks.ts'
import { buildContract } from './build-contract.ts'
import { encodeTransaction } from './encode-transaction.ts'
import { PESSIMISTIC_TRC20_FEE } from './estimate-fees.ts'

/** Milliseconds after its block for which the chain takes a transaction, where nobody asks for more. */
const SHORTEST_LIFE = 60_000
/** Seconds that people have on top, to read and to sign. */
const TIME_TO_SIGN = 600
/** Milliseconds that sending takes. */
const TIME_TO_SEND = 3_000

export async function craftTransaction(
  context: CoinApiContext,
  intent: TronIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const isContract = isContractToken(intent)
  const memo = getMemo(intent)
  if (isContract && memo) throw new Error('Memo cannot be used with smart contract transactions')
  const feeLimit = isContract ? readFeeLimit(customFees) : undefined
  const contract = buildContract(intent)

  const block = await fetchBlock(context)
  const life = SHORTEST_LIFE + (intent.expiration ?? TIME_TO_SIGN) * 1000
  const expiration = block.time.getTime() + life
  const timestamp = Date.now()
  if (expiration <= timestamp + TIME_TO_SEND) {
    context.logger('tron/extendExpiration', 'Invalid extension provided', { expiration, timestamp })
    throw new ClocksDiffer('The node is too far behind, or this clock too far ahead')
  }
  const raw = encodeTransaction({
    contract,
    blockId: block.hash,
    expiration,
    timestamp,
    memo,
    feeLimit,
  })
  // A node that names a later time than there is would make it live longer than that.
  const mostLife = Math.max(life, expiration - timestamp)
  return {
    transaction: bytesToHex(raw),
    validUntilHeight: block.height + Math.ceil(mostLife / BLOCK_TIME),
  }
}

/** What is staked counts as well: the fee itself may be nothing, and would allow nothing. */
function readFeeLimit({ parameters = {} }: Partial<Fees> = {}): bigint {
  const { fees, feeLimit } = parameters
  const limit = BigInt(String(fees ?? feeLimit ?? PESSIMISTIC_TRC20_FEE))
  if (limit < 0n || limit > BigInt(Number.MAX_SAFE_INTEGER)) {
    throw new Error(`The fee limit must be between 0 and ${Number.MAX_SAFE_INTEGER}`)
  }
  return limit
}

/** For a transaction that an embedded app has built. */
export function craftRawTransaction(_context: CoinApiContext, transaction: string): Crafted {
  if (/^([0-9a-f]{2})+$/i.test(transaction)) return { transaction }
  throw new TronInvalidPayloadError(
    'Tron craftRawTransaction expects a non-empty even-length hex raw_data_hex string',
  )
}
