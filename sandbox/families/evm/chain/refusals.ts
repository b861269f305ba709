import { type FeeMarket1559Tx, isLegacyTx, type TypedTransaction } from '@ethereumjs/tx'
import { BLOCK_GAS_LIMIT } from './machine.ts'

/** What nodes answer to a request that they do not follow, with their code for it. */
export class RefusedRequest extends Error {
  readonly code: number
  readonly data?: string

  constructor(message: string, code = -32000, data?: string) {
    super(message)
    this.code = code
    this.data = data
  }
}

export type Price = { cap: bigint; tip: bigint }

export function priceOf(transaction: TypedTransaction): Price {
  if ('gasPrice' in transaction) return { cap: transaction.gasPrice, tip: transaction.gasPrice }
  const { maxFeePerGas: cap, maxPriorityFeePerGas: tip } = transaction as FeeMarket1559Tx
  return { cap, tip }
}

type Situation = {
  transaction: TypedTransaction
  /** The number that the sender's next transaction must have. */
  nonce: bigint
  balance: bigint
  /** What the sender's other waiting transactions may cost. */
  committed: bigint
  replaced?: TypedTransaction
  baseFee: bigint
  dataFee: bigint
}

/** Throws in the words of public nodes, since wallets read them. */
export function refuseAsNodesDo(situation: Situation): void {
  const { transaction, nonce, balance, committed, replaced, baseFee, dataFee } = situation
  const { cap, tip } = priceOf(transaction)
  const cost = costOf(transaction) + dataFee
  const least = transaction.getIntrinsicGas()

  if (isLegacyTx(transaction) && !transaction.supports(155))
    refuse('only replay-protected (EIP-155) transactions allowed over RPC')
  if (transaction.nonce < nonce)
    refuse(`nonce too low: next nonce ${nonce}, tx nonce ${transaction.nonce}`)
  if (transaction.gasLimit > BLOCK_GAS_LIMIT) refuse('exceeds block gas limit')
  if (transaction.gasLimit < least)
    refuse(`intrinsic gas too low: gas ${transaction.gasLimit}, minimum needed ${least}`)
  if (tip > cap) refuse('max priority fee per gas higher than max fee per gas')
  if (cap < baseFee)
    refuse(`max fee per gas less than block base fee: maxFeePerGas: ${cap}, baseFee: ${baseFee}`)
  if (replaced && !isDearer({ cap, tip }, priceOf(replaced)))
    refuse('replacement transaction underpriced')
  if (committed + cost > balance)
    refuse(
      `insufficient funds for gas * price + value: balance ${balance}, queued cost ${committed}, tx cost ${cost}, overshot ${committed + cost - balance}`,
    )
}

/** What the sender must have: the gas may turn out cheaper. */
export function costOf(transaction: TypedTransaction): bigint {
  const isGasPaidInCoins = !('feeCurrency' in transaction)
  const gas = isGasPaidInCoins ? transaction.gasLimit * priceOf(transaction).cap : 0n
  return gas + transaction.value
}

/** By a tenth at least, in both prices. */
function isDearer(price: Price, replaced: Price): boolean {
  const suffices = (now: bigint, before: bigint) => now * 10n >= before * 11n && now > before
  return suffices(price.cap, replaced.cap) && suffices(price.tip, replaced.tip)
}

function refuse(message: string): never {
  throw new RefusedRequest(message)
}
