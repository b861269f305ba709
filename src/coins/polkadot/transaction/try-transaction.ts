import { concatBytes } from '@noble/hashes/utils.js'
import { u32 } from '@polkadot-api/substrate-bindings'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import {
  PolkadotMaxUnbonding,
  PolkadotNotValidator,
  PolkadotNoUnlockedBalance,
  PolkadotTransactionRefused,
  PolkadotUnauthorizedOperation,
} from '../errors.ts'
import type { PolkadotIntent } from '../intent.ts'
import { callRuntime, type Runtime } from '../node/runtime.ts'
import { craftSample } from './craft-transaction.ts'

/** Of the messages between chains that the answer may hold. */
const MESSAGES_VERSION = 5

type Refusal = { type: string; value?: Refusal | string }
type Outcome = { success: true } | { success: false; value: { error: Refusal } }

/**
 * Why the chain would not do what the transaction asks for: in a block, that would cost the fee. A node
 * that cannot try it has no objection.
 */
export async function findRefusal(
  context: CoinApiContext,
  intent: PolkadotIntent,
): Promise<Error | undefined> {
  const { runtime, call } = await craftSample(context, intent)
  const outcome = findOutcomeCodec(runtime)
  if (!outcome) return undefined
  const { args } = runtime.builder.buildRuntimeCall('DryRunApi', 'dry_run_call')
  const [origin, , ...others] = args.inner
  if (!origin) return undefined
  const sender = { type: 'system', value: { type: 'Signed', value: intent.sender } }
  const answer = await callRuntime(
    context,
    'DryRunApi_dry_run_call',
    concatBytes(origin.enc(sender), call, ...others.map(() => u32.enc(MESSAGES_VERSION))),
  )
  if (answer[0] !== 0) return undefined
  const result: Outcome = outcome.dec(answer.slice(1))
  return result.success ? undefined : toError(result.value.error)
}

/** The answer begins with it; what else the call would do is of no interest. */
function findOutcomeCodec({ metadata, lookup, builder }: Runtime) {
  const api = metadata.apis.find(({ name }) => name === 'DryRunApi')
  const method = api?.methods.find(({ name }) => name === 'dry_run_call')
  const answer = method && lookup(method.output)
  const effects = answer?.type === 'result' ? answer.value.ok : undefined
  const outcome = effects?.type === 'struct' ? effects.value.execution_result : undefined
  return outcome && builder.buildDefinition(outcome.id)
}

const known: Record<string, new () => Error> = {
  'Staking.NoMoreChunks': PolkadotMaxUnbonding,
  'Staking.NoUnlockChunk': PolkadotNoUnlockedBalance,
  'Staking.BadTarget': PolkadotNotValidator,
  'Staking.NotController': PolkadotUnauthorizedOperation,
  'Staking.NotStash': PolkadotUnauthorizedOperation,
}

function toError({ type, value }: Refusal): Error {
  const parts: string[] = type === 'Module' ? [] : [type]
  for (let part = value; part !== undefined; ) {
    if (typeof part === 'string') break
    parts.push(part.type)
    part = part.value
  }
  const reason = parts.join('.')
  const Known = Object.hasOwn(known, reason) ? known[reason] : undefined
  return Known ? new Known() : new PolkadotTransactionRefused('', { reason })
}
