import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Operation } from '#core/model/operation.ts'

type Signed = Pick<Operation, 'validUntilHeight' | 'transactionSequenceNumber'>

type Chain = {
  getHeight(): Promise<number>
  /** The number of the sender's next transaction, on chains that have one. */
  getNextSequence?(): Promise<bigint | undefined>
}

const explained = ['TransactionExpired', 'UsedNonceError']

/**
 * For `catch`, behind a broadcast. Nodes refuse in words of their own what was signed too late, or beside
 * another wallet's payment. What the chain tells by then explains it.
 */
export const explainLateRefusal =
  (
    { validUntilHeight, transactionSequenceNumber: sequence }: Signed,
    { getHeight, getNextSequence }: Chain,
  ) =>
  async (refusal: unknown): Promise<never> => {
    if (isWithoutAnswer(refusal) || isErrorNamed(refusal, ...explained)) throw refusal
    const { message } = toError(refusal)
    const options = { cause: refusal }
    // The last block itself may hold the payment: who signs again would pay twice.
    const isTooLate = async () =>
      validUntilHeight !== undefined && (await getHeight()) > validUntilHeight
    if (await isTooLate().catch(() => false)) throw new TransactionExpired(message, {}, options)
    const isTaken = async () => {
      const next = sequence && (await getNextSequence?.())
      return next !== undefined && !!sequence?.lt(String(next))
    }
    if (await isTaken().catch(() => false)) throw new UsedNonceError(message, {}, options)
    throw refusal
  }
