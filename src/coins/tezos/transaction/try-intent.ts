import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { normalizePublicKey, readContractAddress } from '../address.ts'
import { getBranch, getSigner, type Signer, type StepResult, simulate } from '../node/ask-node.ts'
import { buildStep } from './build-step.ts'
import type { Operation, Step } from './encode-transaction.ts'
import { type Limits, readLimits } from './fees.ts'

/** Nothing that an account does needs more. */
const MOST_GAS = 1_040_000n
const MOST_STORAGE = 60_000n

/** Why the chain would not do it: as it calls that, and what a contract says itself. */
export type Refusal = { id: string; words?: string | undefined }

export type Attempt = { step: Step; signer: Signer } & (
  | { limits: Limits }
  | { refusal: Refusal }
  /** Nobody knows the key yet, without which a node tries nothing. */
  | { isUntried: true }
)

/** Has a node try what the user wants, without a signature. */
export async function tryIntent(context: CoinApiContext, intent: Intent): Promise<Attempt> {
  const { sender, senderPublicKey } = intent
  const [step, signer] = await Promise.all([buildStep(context, intent), getSigner(context, sender)])
  const known = { step, signer }
  const key = normalizePublicKey(senderPublicKey, sender)
  if (!signer.isRevealed && !key) return { ...known, isUntried: true }
  const results = await trySteps(context, sender, signer, [step], key)
  const refusal = findRefusal(results.flat())
  if (refusal) return { ...known, refusal }
  return { ...known, limits: readLimits(results.at(-1) ?? [], step) }
}

/** What each step would do; a key that has to be told first comes before them. */
export async function trySteps(
  context: CoinApiContext,
  source: string,
  { nextCounter, isRevealed }: Signer,
  steps: readonly Step[],
  publicKey: string | undefined,
) {
  const { hash: branch, chain_id } = await getBranch(context)
  const all: Step[] =
    isRevealed || !publicKey ? [...steps] : [{ kind: 'reveal', public_key: publicKey }, ...steps]
  const gas = MOST_GAS / BigInt(all.length)
  const contents = all.map(
    (step, index): Operation => ({
      source,
      fee: '0',
      counter: String(nextCounter + BigInt(index)),
      gas_limit: String(gas),
      storage_limit: String(MOST_STORAGE),
      ...step,
    }),
  )
  return simulate(context, chain_id, { branch, contents })
}

/** Of several reasons, the last one tells most. */
export function findRefusal(results: readonly StepResult[]): Refusal | undefined {
  const failed = results.find(({ errors = [] }) => errors.length > 0)
  const refused = failed ?? results.find(({ status }) => status !== 'applied')
  const reason = refused?.errors?.at(-1)
  return refused && { id: reason?.id ?? refused.status, words: findWords(reason?.with) }
}

/** A contract fails with a text, with a number, or with a pair that begins with one. */
function findWords(value: unknown): string | undefined {
  if (!(value instanceof Object)) return undefined
  const { string, int } = value as { string?: string; int?: string }
  return string ?? int ?? Object.values(value).map(findWords).find(Boolean)
}

/**
 * The same with an amount that the account surely has: what is too much hides what it would cost. A
 * contract may look at the amount.
 */
export function withSafeAmount(intent: Intent): Intent {
  const { type, asset, recipient, amount, useAllAmount } = intent
  if (asset.type !== 'native') return intent
  if (type === 'stake' && useAllAmount) return { ...intent, amount: amount / 2n }
  const isPlain = type === 'send' && (useAllAmount || !readContractAddress(recipient))
  return isPlain ? { ...intent, amount: 1n } : intent
}
