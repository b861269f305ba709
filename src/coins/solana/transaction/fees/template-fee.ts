import { BigNumber } from '#core/amounts/big-number.ts'
import { delay } from '#core/async/retry.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { DEFAULT_SOLANA_FEE } from '../../default-fee.ts'
import { type Blockhash, getFeeForMessage, getLatestBlockhash } from '../../node/ask-node.ts'
import type { TokenProgram } from '../../node/programs.ts'
import { compileMessage, writeMessage } from '../combine.ts'
import { buildInstructions } from '../craft/build-instructions.ts'
import type { SolanaCommandKind } from '../craft/commands.ts'
import { buildFeeTemplate } from './fee-template.ts'

type Template = { sender: string; kind: SolanaCommandKind; program?: TokenProgram; mint?: string }

/** What nodes said after all, by currency and kind, once a new blockhash had come. */
const lateFees = new Map<string, bigint | 'awaited'>()

/** Lamports. Nobody waits where the node names no fee: the usual one stands in until it does. */
export async function estimateTemplateFee(
  context: CoinApiContext,
  template: Template,
): Promise<bigint> {
  const latest = await getLatestBlockhash(context)
  const fee = await priceTemplate(context, template, latest)
  if (fee !== undefined) return fee
  context.logger('debug', `Solana api.getFeeForMessage returned invalid fee: ${fee}`)
  const key = `${context.currencyId} ${template.kind} ${template.program}`
  const late = lateFees.get(key)
  if (typeof late === 'bigint') return late
  if (!late) {
    lateFees.set(key, 'awaited')
    void askAgain(context, template, latest).then(found => {
      if (found === undefined) lateFees.delete(key)
      else lateFees.set(key, found)
    })
  }
  return DEFAULT_SOLANA_FEE
}

function priceTemplate(
  context: CoinApiContext,
  { sender, kind, program, mint }: Template,
  latest: Blockhash,
): Promise<bigint | undefined> {
  const instructions = buildInstructions(buildFeeTemplate(kind, sender, program, mint))
  return getFeeForMessage(context, writeMessage(compileMessage(sender, instructions, latest)))
}

async function askAgain(
  context: CoinApiContext,
  template: Template,
  latest: Blockhash,
): Promise<bigint | undefined> {
  try {
    const fee = await priceTemplate(context, template, await waitForNextBlockhash(context, latest))
    if (fee === undefined) {
      const text = 'after retry with a new blockhash. Fallback to the default.'
      context.logger('error', `Solana unexpected fee: ${fee}, ${text}`)
    }
    return fee
  } catch (error) {
    // Nobody waits for it.
    context.logger('error', 'Solana fee was not named', error)
    return undefined
  }
}

const ATTEMPTS = 5
const PAUSE = 5000

export async function waitForNextBlockhash(
  context: CoinApiContext,
  { blockhash }: Pick<Blockhash, 'blockhash'>,
): Promise<Blockhash> {
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    context.logger('info', `sleeping for ${PAUSE} ms, waiting for a new blockhash`)
    await delay(PAUSE)
    const latest = await getLatestBlockhash(context)
    const isNew = latest.blockhash !== blockhash
    context.logger('info', isNew ? 'got a new blockhash' : 'got same blockhash')
    if (isNew) return latest
  }
  throw new Error('next blockhash timeout')
}

/** Of what others pay: a few who pay far too much do not raise it. Sorts the list. */
export function medianOf(numbers: number[]): number {
  numbers.sort((one, other) => one - other)
  const middle = numbers.slice((numbers.length - 1) / 2, numbers.length / 2 + 1)
  return middle.length === 0
    ? 0
    : BigNumber.sum(...middle)
        .div(middle.length)
        .toNumber()
}
