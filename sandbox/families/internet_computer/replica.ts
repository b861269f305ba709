import { Cbor, hashOfMap, requestIdOf } from '@icp-sdk/core/agent'
import { IDL } from '@icp-sdk/core/candid'
import { Principal } from '@icp-sdk/core/principal'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import type { SandboxService } from '../../service.ts'
import { certify, nodeId, signAsNode, withLength } from './certificates.ts'
import { getNetworkTime } from './clock.ts'
import { type CanisterName, canisterIds, getMethod } from './interfaces.ts'

/** Answers with what the method gives, or throws to reject the call. */
export type Program = Record<string, (argument: never, caller: Principal) => unknown>

type Content = {
  request_type: string
  canister_id: Uint8Array
  method_name: string
  arg: Uint8Array
  sender: Uint8Array
  ingress_expiry: bigint
  paths?: Uint8Array[][]
}
type Envelope = { content: Content; sender_pubkey?: Uint8Array; sender_sig?: Uint8Array }

/** In nanoseconds. */
const LONGEST_WAIT = 5n * 60n * 1_000_000_000n

class Refusal extends Error {}

/** A node of a small network that has one subnet. */
export function createReplica(programs: Record<CanisterName, Program>): SandboxService {
  /** Each call is carried out once, however often it comes. */
  const outcomes = new Map<
    string,
    { status: string; reply?: Uint8Array; reject_message?: string }
  >()

  /** Each of these calls takes its time once. */
  const slow = new Set([
    'transfer',
    'list_neurons',
    'manage_neuron',
    'claim_or_refresh_neuron_from_account',
  ])

  function run({ canister_id, method_name, arg, sender }: Content): Uint8Array {
    const id = Principal.fromUint8Array(canister_id).toText()
    const name = (Object.keys(canisterIds) as CanisterName[]).find(one => canisterIds[one] === id)
    if (!name) throw new Error(`Canister ${id} not found`)
    const { argTypes, retTypes } = getMethod(name, method_name)
    const program = programs[name][method_name]
    if (!program) throw new Error(`Canister has no update method '${method_name}'`)
    const [argument] = IDL.decode(argTypes, arg)
    return IDL.encode(retTypes, [program(argument as never, Principal.fromUint8Array(sender))])
  }

  function query(content: Content) {
    const request_id = requestIdOf({ ...content })
    const timestamp = BigInt(getNetworkTime()) * 1_000_000n
    const answer = tryRun(content)
    const told =
      answer.reply === undefined
        ? { ...answer, reject_code: 5, error_code: 'IC0503' }
        : { status: 'replied', reply: { arg: answer.reply } }
    const signature = signAsNode(hashOfMap({ ...told, timestamp, request_id }))
    return { ...told, signatures: [{ timestamp, signature, identity: nodeId }] }
  }

  function tryRun(content: Content) {
    try {
      return { status: 'replied', reply: run(content) }
    } catch (error) {
      return { status: 'rejected', reject_message: String(error) }
    }
  }

  const certifyOutcome = (id: Uint8Array) => {
    const outcome = Object.entries(outcomes.get(bytesToHex(id)) ?? {})
    const fields = outcome.map(([name, value]): [string, Uint8Array] => [
      name,
      typeof value === 'string' ? new TextEncoder().encode(value) : value,
    ])
    return certify(fields.length > 0 ? [['request_status', [[id, fields]]]] : [])
  }

  return {
    name: 'icp-gateway',
    async answer(request) {
      const envelope = Cbor.decode<Envelope>(new Uint8Array(await request.arrayBuffer()))
      const { content } = envelope
      try {
        const id = authenticate(envelope)
        const kind = new URL(request.url).pathname.split('/').at(-1)
        if (kind === 'query') return reply(query(content))
        if (kind === 'read_state') {
          const asked = content.paths?.find(([first]) => isText(first, 'request_status'))?.[1]
          return reply({ certificate: await certifyOutcome(asked ?? id) })
        }
        const name = bytesToHex(id)
        if (!outcomes.has(name)) {
          outcomes.set(name, tryRun(content))
          // It may take more than a moment to agree on it.
          if (slow.delete(content.method_name)) return new Response(null, { status: 202 })
        }
        return reply({ status: 'replied', certificate: await certifyOutcome(id) })
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        return new Response(error.message, { status: 400 })
      }
    },
  }
}

const isText = (bytes: Uint8Array | undefined, text: string) =>
  new TextDecoder().decode(bytes) === text

const reply = (answer: object) =>
  new Response(new Uint8Array(Cbor.encode(answer)), {
    headers: { 'Content-Type': 'application/cbor' },
  })

/** Whoever gives no name may ask what everybody may ask, whenever it was. */
function authenticate({ content, sender_pubkey, sender_sig }: Envelope): Uint8Array {
  const id = requestIdOf({ ...content })
  const sender = Principal.fromUint8Array(content.sender)
  if (sender.isAnonymous()) return id
  if (!sender_pubkey || !sender_sig) throw new Refusal('Missing signature')
  if (Principal.selfAuthenticating(sender_pubkey).compareTo(sender) !== 'eq') {
    throw new Refusal('The key is not the sender’s')
  }
  const message = concatBytes(withLength('ic-request'), id)
  // The key follows its head in DER.
  if (!secp256k1.verify(sender_sig, message, sender_pubkey.slice(-65), { lowS: false })) {
    throw new Refusal('Invalid signature')
  }
  const left = BigInt(content.ingress_expiry) - BigInt(getNetworkTime()) * 1_000_000n
  if (left < 0n || left > LONGEST_WAIT) throw new Refusal('Invalid request expiry: not in time')
  return id
}
