import { Cbor, Certificate, lookupResultToBuffer, requestIdOf } from '@icp-sdk/core/agent'
import { Principal } from '@icp-sdk/core/principal'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { delay } from '#core/async/retry.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { network } from '#core/network/network.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readIcpConfig } from '../config.ts'
import { ICPBroadcastFailed, ICPCallRejected } from '../errors.ts'
import {
  encodeArguments,
  getAgent,
  getRootKey,
  isRefusal,
  readNetworkTime,
} from './ask-canister.ts'
import type { CanisterMethod } from './canisters.ts'

/** Milliseconds from signing a call until no node takes it any more. */
const CALL_LIFETIME = 240_000

export type CallContent = {
  request_type: 'call'
  canister_id: Uint8Array
  method_name: string
  arg: Uint8Array
  sender: Uint8Array
  /** In nanoseconds. */
  ingress_expiry: bigint
}

/** What asks the network to do something, before anybody has signed it. `now` is the network's time. */
export function buildCall(
  method: CanisterMethod,
  value: unknown,
  { sender, now }: { sender: Principal; now: number },
): CallContent {
  return {
    request_type: 'call',
    canister_id: Principal.fromText(method.canister).toUint8Array(),
    method_name: method.name,
    arg: encodeArguments(method, [value]),
    sender: sender.toUint8Array(),
    ingress_expiry: BigInt(now + CALL_LIFETIME) * 1_000_000n,
  }
}

export const readContent = (envelope: Uint8Array): CallContent =>
  Cbor.decode<{ content: CallContent }>(envelope).content

export const nameCall = (content: object): string =>
  bytesToHex(requestIdOf({ ...content }) as Uint8Array)

/** Milliseconds. */
const TIMEOUT = 30_000
const PAUSE = 1000

type CallOptions = {
  /** Asks for the answer, where the sender has signed such a question, too. */
  question?: Uint8Array | undefined
  /** Milliseconds after which nobody waits any longer. */
  patience?: number
}

/**
 * The certified answer to a call. The network carries a call out once, however often it gets the same
 * bytes, and tells each time what came of it. So only a refusal of the first ones is a failure: whoever
 * took silence for one would pay twice.
 */
export async function callCanister(
  context: CoinApiContext,
  call: Uint8Array,
  { question, patience = CALL_LIFETIME }: CallOptions = {},
): Promise<Uint8Array> {
  const content = readContent(call)
  const startedAt = performance.now()
  let isTaken = false
  for (let attempt = 0; ; attempt++) {
    try {
      const isAsking = isTaken && question !== undefined
      const answer = isAsking
        ? await post(context, content, 'v2', 'read_state', question)
        : await post(context, content, 'v3', 'call', call)
      isTaken = true
      const reply = answer && (await readAnswer(context, content, answer))
      if (reply) return reply
    } catch (error) {
      if (isFinal(error, attempt)) throw await explain(context, content, error)
      context.logger('icp', `no answer to ${content.method_name} yet`, toError(error).message)
    }
    if (performance.now() - startedAt > patience) {
      throw new NetworkDown(`nobody has told what became of ${content.method_name}`)
    }
    await delay(PAUSE)
  }
}

const isFinal = (error: unknown, attempt: number): boolean =>
  isErrorNamed(error, 'ICPCallRejected', 'ServiceNotConfigured') ||
  (attempt === 0 && isErrorNamed(error, 'ICPBroadcastFailed'))

/** Nodes refuse in words of their own what the user took too long to sign. */
async function explain(
  context: CoinApiContext,
  { ingress_expiry }: CallContent,
  error: unknown,
): Promise<unknown> {
  if (!isErrorNamed(error, 'ICPBroadcastFailed')) return error
  const now = (await ifTold(readNetworkTime(context))) ?? 0
  const isLate = BigInt(now) * 1_000_000n > BigInt(ingress_expiry)
  return isLate ? new TransactionExpired(error.message, {}, { cause: error }) : error
}

async function post(
  context: CoinApiContext,
  { canister_id }: CallContent,
  version: string,
  kind: 'call' | 'read_state',
  body: Uint8Array,
): Promise<Uint8Array | undefined> {
  const { node } = await readIcpConfig(context)
  const canister = Principal.fromUint8Array(canister_id).toText()
  try {
    const { status, data } = await network<Uint8Array>({
      method: 'POST',
      url: serviceUrl(node, `/api/${version}/canister/${canister}/${kind}`),
      data: body,
      headers: { 'Content-Type': 'application/cbor' },
      asBytes: true,
      timeout: TIMEOUT,
    })
    return status === 200 && data.length > 0 ? data : undefined
  } catch (error) {
    if (!isRefusal(error)) throw error
    const reason = clean(error.message)
    throw new ICPBroadcastFailed(`Failed to broadcast transaction: ${reason}`, { reason })
  }
}

type Answer = { status?: string; certificate?: Uint8Array; reject_message?: string }

/** Nothing while the network is still at work. */
async function readAnswer(
  context: CoinApiContext,
  content: CallContent,
  answer: Uint8Array,
): Promise<Uint8Array | undefined> {
  const { status, certificate: bytes, reject_message = '' } = Cbor.decode<Answer>(answer)
  if (status === 'non_replicated_rejection') {
    const reason = clean(reject_message)
    throw new ICPBroadcastFailed(`Failed to broadcast transaction: ${reason}`, { reason })
  }
  if (!bytes) return undefined
  const certificate = await Certificate.create({
    certificate: bytes,
    rootKey: getRootKey(await readIcpConfig(context)),
    principal: { canisterId: Principal.fromUint8Array(content.canister_id) },
    agent: await getAgent(context),
    maxAgeInMinutes: 100,
  })
  const read = (name: string) =>
    lookupResultToBuffer(
      certificate.lookup_path(['request_status', hexToBytes(nameCall(content)), name]),
    )
  const outcome = toText(read('status'))
  if (outcome === 'rejected') {
    const reason = clean(toText(read('reject_message')))
    throw new ICPCallRejected(`[ICP] call rejected: ${reason || 'unknown'}`, { reason })
  }
  return outcome === 'replied' ? read('reply') : undefined
}

const toText = (bytes?: Uint8Array): string => new TextDecoder().decode(bytes)

/** What a program says may hold anything, and as much as it likes. */
export const clean = (text: string): string =>
  text
    .replace(/\p{C}+/gu, ' ')
    .trim()
    .slice(0, 300)
