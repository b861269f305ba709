import { Cbor } from '@icp-sdk/core/agent'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext, Crafted, Intent } from '#core/model/coin-api.ts'
import { principalOfKey, toDerKey } from '../address.ts'
import { readNetworkTime } from '../node/ask-canister.ts'
import { buildCall, nameCall } from '../node/call-canister.ts'
import { transfer } from '../node/canisters.ts'
import { describeNeuronCall } from '../staking/manage-neuron.ts'
import { TRANSFER_FEE } from '../staking/neurons.ts'
import { type IcpMode, isTransfer, type NeuronFields } from '../transaction.ts'

export type NeuronData = {
  type: 'neuron'
  fields: NeuronFields
  /** To be split off, of the neuron's stake. */
  amount: bigint
  stake: bigint
}
export type IcpIntent = Intent<NeuronData | { type: 'none' }>

// What is signed and sent is written in hexadecimal: the call, and for calls about neurons, behind a blank,
// the question for its answer, which only its sender may ask.

export async function craftTransaction(
  context: CoinApiContext,
  intent: IcpIntent,
): Promise<Crafted> {
  const sender = principalOfKey(intent.senderPublicKey ?? '')
  const now = await readNetworkTime(context)
  if (isTransfer(intent.type)) {
    const call = buildCall(transfer, describeTransfer(intent, now), { sender, now })
    return { transaction: write({ content: call }) }
  }
  const { data } = intent
  if (data?.type !== 'neuron') throw new Error(`Unsupported transaction mode: ${intent.type}`)
  const { method, value } = describeNeuronCall(intent.type as IcpMode, data.fields, data.amount)
  const call = buildCall(method, value, { sender, now })
  const question = {
    request_type: 'read_state',
    paths: [[utf8ToBytes('request_status'), hexToBytes(nameCall(call))]],
    sender: call.sender,
    ingress_expiry: call.ingress_expiry,
  }
  return { transaction: [{ content: call }, { content: question }].map(write).join(' ') }
}

/** The ledger takes a transfer once, whoever sends it again: its time tells it from equal ones. */
const describeTransfer = ({ recipient, amount, memo }: IcpIntent, now: number) => ({
  to: hexToBytes(recipient),
  amount: { e8s: amount },
  memo: BigInt(memo?.value ?? 0),
  fee: { e8s: TRANSFER_FEE },
  created_at_time: [{ timestamp_nanos: BigInt(now) * 1_000_000n }],
  from_subaccount: [],
})

const write = (message: object): string => bytesToHex(Cbor.encode(message))

export function combine(unsigned: string, [signature = '']: string[], publicKey = ''): string {
  const signatures = signature.split(' ')
  const messages = unsigned.split(' ')
  if (signatures.length !== messages.length || signatures.some(one => one.length !== 128)) {
    throw new Error('A signature is missing')
  }
  return messages
    .map((message, index) => {
      const { content } = Cbor.decode<{ content: object }>(hexToBytes(message))
      const sender_sig = hexToBytes(signatures[index] ?? '')
      return write({ content, sender_pubkey: toDerKey(publicKey), sender_sig })
    })
    .join(' ')
}
