import { hexToBytes } from '@noble/hashes/utils.js'
import { type ProtobufMessage, type ProtobufValue, writeProtobuf } from '#core/encoding/protobuf.ts'
import { stableStringify } from '#core/encoding/stable-json.ts'

export type Coin = { denom: string; amount: string }
export type Message = { type: string; value: Record<string, unknown> }

/** What the device shows and signs. All that is sent is made of it. */
export type SignDocument = {
  chain_id: string
  account_number: string
  sequence: string
  fee: { amount: Coin[]; gas: string }
  msgs: Message[]
  memo: string
}

/** As the chain writes it anew to check the signature: sorted, and with some letters as numbers. */
export const writeSignDocument = (document: SignDocument): string =>
  stableStringify(document).replace(
    /[<>&\u2028\u2029]/g,
    letter => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

type Form = { url: string; fields: readonly string[] }

const stakeFields = ['delegator_address', 'validator_address', 'amount']
const moveFields = ['delegator_address', 'validator_src_address', 'validator_dst_address', 'amount']

/** The second form of each message, in which the fields have numbers from 1 on. */
const forms: Partial<Record<string, Form>> = {
  'cosmos-sdk/MsgSend': {
    url: '/cosmos.bank.v1beta1.MsgSend',
    fields: ['from_address', 'to_address', 'amount'],
  },
  'cosmos-sdk/MsgDelegate': { url: '/cosmos.staking.v1beta1.MsgDelegate', fields: stakeFields },
  'cosmos-sdk/MsgUndelegate': { url: '/cosmos.staking.v1beta1.MsgUndelegate', fields: stakeFields },
  'cosmos-sdk/MsgBeginRedelegate': {
    url: '/cosmos.staking.v1beta1.MsgBeginRedelegate',
    fields: moveFields,
  },
  'cosmos-sdk/MsgWithdrawDelegationReward': {
    url: '/cosmos.distribution.v1beta1.MsgWithdrawDelegatorReward',
    fields: ['delegator_address', 'validator_address'],
  },
}

/** Babylon's messages for its queue hold the usual ones. */
const wrappedFields: Partial<Record<string, readonly string[]>> = {
  '/babylon.epoching.v1.MsgWrappedDelegate': stakeFields,
  '/babylon.epoching.v1.MsgWrappedUndelegate': stakeFields,
  '/babylon.epoching.v1.MsgWrappedBeginRedelegate': moveFields,
}

function encodeMessage({ type, value }: Message): ProtobufMessage {
  const wrapped = wrappedFields[type]
  if (wrapped) {
    const inner = writeFields(wrapped, value.msg as Message['value'])
    return toAny(type, [[1, inner]])
  }
  const form = forms[type]
  if (!form) throw new Error(`Unknown message ${type}`)
  return toAny(form.url, writeFields(form.fields, value))
}

const toAny = (url: string, message: ProtobufMessage): ProtobufMessage => [
  [1, url],
  [2, writeProtobuf(message)],
]

const writeFields = (fields: readonly string[], value: Message['value']): ProtobufMessage =>
  fields.flatMap((name, index) =>
    [value[name]].flat().map(part => [index + 1, toField(part)] as const),
  )

const toField = (part: unknown): ProtobufValue =>
  typeof part === 'string' ? part : writeCoin(part as Coin)

const writeCoin = ({ denom, amount }: Coin): ProtobufMessage => [
  [1, denom],
  [2, amount],
]

/** A signature of the document, not of the bytes that are sent. */
const AMINO_JSON = 127n

type Signature = {
  /** Missing as long as only the gas is asked for and nobody knows the key. */
  publicKey?: string | undefined
  keyType: string
  signature: Uint8Array
}

/** The transaction as nodes take it. */
export function encodeTransaction(
  { msgs, memo, sequence, fee }: SignDocument,
  { publicKey, keyType, signature }: Signature,
): Uint8Array {
  const key = publicKey ? toAny(keyType, [[1, hexToBytes(publicKey)]]) : undefined
  const body: ProtobufMessage = [
    ...msgs.map(message => [1, encodeMessage(message)] as const),
    [2, memo],
  ]
  const signer: ProtobufMessage = [
    [1, key],
    [2, [[1, [[1, AMINO_JSON]]]]],
    [3, BigInt(sequence)],
  ]
  const payment: ProtobufMessage = [
    ...fee.amount.map(coin => [1, writeCoin(coin)] as const),
    [2, BigInt(fee.gas)],
  ]
  return writeProtobuf([
    [1, writeProtobuf(body)],
    [
      2,
      writeProtobuf([
        [1, signer],
        [2, payment],
      ]),
    ],
    [3, signature],
  ])
}
