import { hexToBytes } from '@noble/hashes/utils.js'
import { writeAmount } from './amounts.ts'
import { describeReadableCall, writeAddress, writeTokens } from './describe-call.ts'
import type { Knowledge } from './knowledge.ts'
import { fromNumber } from './rlp.ts'
import type { Transaction } from './transaction.ts'

/** What the screen says. It is clear when it tells everything that the transaction does. */
export function reviewTransaction(
  knowledge: Knowledge,
  transaction: Transaction,
  from: Uint8Array,
): { isClear: boolean; lines: string[] } {
  const { to, value, data, gasLimit, gasPrice, delegates, feeCurrency } = transaction
  const chainId = Number(transaction.chainId)
  const { name: network, ticker } = knowledge.findNetwork(chainId)
  const coins = (amount: bigint) => writeAmount(amount, 18, ticker)
  const maxFee = gasLimit * gasPrice
  const writeTokenFee = (payer: string) => {
    const { token, amount } = knowledge.readTokenFee(payer, maxFee)
    return writeTokens(knowledge, chainId, token, amount, false)
  }
  const end = [
    ...delegates.map(delegate => `Delegate to: ${delegate}`),
    `Max fees: ${feeCurrency ? writeTokenFee(feeCurrency) : coins(maxFee)}`,
    `Network: ${network}`,
  ]

  const isPayment = data.length === 0 && to !== undefined
  const call =
    isPayment || !to
      ? undefined
      : describeReadableCall(knowledge, {
          chainId,
          from,
          to: hexToBytes(to.slice(2)),
          value: fromNumber(value),
          data,
        })
  if (call) {
    const isTold = value === 0n || call.some(line => line.endsWith(` ${coins(value)}`))
    const paid = isTold ? [] : [`Pays as well: ${coins(value)}`]
    return { isClear: true, lines: [...call, ...paid, ...end] }
  }

  const recipient = to ? writeAddress(knowledge, chainId, to) : 'a new contract'
  const lines = [`Amount: ${coins(value)}`, `To: ${recipient}`, ...end]
  return { isClear: isPayment, lines }
}
