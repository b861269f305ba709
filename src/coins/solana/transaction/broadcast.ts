import { getBase58Decoder } from '@solana/kit'
import { InvalidTransactionError, TransactionExpired } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { SolanaSendFailed } from '../errors.ts'
import { askNode, COMMITMENT } from '../node/ask-node.ts'
import { getFeePayer, readTransaction } from './combine.ts'

type Simulation = { value: { err: unknown; logs?: string[] | null } }

/** Tries it first: what the chain would refuse is never sent, and costs nothing. */
export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  const { value } = await askNode<Simulation>(context, 'simulateTransaction', signed, {
    ...COMMITMENT,
    encoding: 'base64',
    sigVerify: true,
    replaceRecentBlockhash: false,
  })
  const { err, logs } = value
  if (err !== null) {
    context.logger('solana', 'transaction simulation failed', { err, logs })
    throw explainSimulation(err)
  }
  try {
    return await sendTransaction(context, signed)
  } catch (error) {
    if (!isErrorNamed(error, 'NodeRefusal')) throw error
    throw new SolanaSendFailed(error.message, {}, { cause: error })
  }
}

const sendTransaction = (context: CoinApiContext, signed: string) =>
  askNode<string>(context, 'sendTransaction', signed, {
    encoding: 'base64',
    preflightCommitment: COMMITMENT.commitment,
  })

/** The first signature names the transaction. */
export function getHash(signed: string): string {
  const transaction = readTransaction(signed)
  const payer = getFeePayer(transaction)
  const signature = payer && transaction.signatures[payer]
  if (!signature) throw new Error('The transaction is not signed')
  return getBase58Decoder().decode(signature)
}

const messages: Record<string, string> = {
  InsufficientFundsForRent: 'Insufficient funds for rent',
  InsufficientFundsForFee: 'Insufficient funds for fee',
  AccountInUse: 'Account in use',
  AlreadyProcessed: 'Already processed',
}

/** By the number that the token program gives them. */
const programErrors = new Map([
  [1, 'Insufficient funds'],
  [17, 'Token account frozen'],
])

export function explainSimulation(error: unknown): Error {
  const key = readKey(error)
  if (key === 'BlockhashNotFound') return new TransactionExpired('Blockhash not found')
  const message = key === 'InstructionError' ? describeInstructionError(error) : messages[key]
  return new InvalidTransactionError(message ?? 'Transaction simulation failed')
}

const readKey = (error: unknown): string =>
  typeof error === 'string' ? error : (Object.keys(Object(error))[0] ?? '')

function describeInstructionError(error: unknown): string | undefined {
  const { InstructionError } = error as { InstructionError?: [number, unknown] }
  const detail = InstructionError?.[1]
  if (detail === 'InsufficientFunds') return 'Insufficient funds'
  return programErrors.get((detail as { Custom?: number } | undefined)?.Custom ?? -1)
}
