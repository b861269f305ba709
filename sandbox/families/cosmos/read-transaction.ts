import { type StdFee, serializeSignDoc } from '@cosmjs/amino'
import { AminoTypes, createDefaultAminoConverters } from '@cosmjs/stargate'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { ripemd160 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { bech32 } from '@scure/base'
import { BinaryReader } from 'cosmjs-types/binary'
import { MsgSend } from 'cosmjs-types/cosmos/bank/v1beta1/tx'
import { PubKey } from 'cosmjs-types/cosmos/crypto/secp256k1/keys'
import { MsgWithdrawDelegatorReward } from 'cosmjs-types/cosmos/distribution/v1beta1/tx'
import {
  MsgBeginRedelegate,
  MsgDelegate,
  MsgUndelegate,
} from 'cosmjs-types/cosmos/staking/v1beta1/tx'
import { AuthInfo, TxBody, TxRaw } from 'cosmjs-types/cosmos/tx/v1beta1/tx'
import type { Message } from './messages.ts'
import type { Network } from './networks.ts'

const staking = { MsgDelegate, MsgUndelegate, MsgBeginRedelegate }
const codecs: Record<string, { decode(bytes: Uint8Array): object }> = {
  '/cosmos.bank.v1beta1.MsgSend': MsgSend,
  '/cosmos.distribution.v1beta1.MsgWithdrawDelegatorReward': MsgWithdrawDelegatorReward,
  ...Object.fromEntries(
    Object.entries(staking).map(([name, codec]) => [`/cosmos.staking.v1beta1.${name}`, codec]),
  ),
}

const aminoTypes = new AminoTypes(createDefaultAminoConverters())
const WRAPPER = '/babylon.epoching.v1.MsgWrapped'

/** With the chain's own names for its fields, and as the device has signed it. */
function readMessage(typeUrl: string, value: Uint8Array) {
  if (typeUrl.startsWith(WRAPPER)) {
    const reader = new BinaryReader(value)
    reader.uint32()
    const innerUrl = typeUrl.replace(WRAPPER, '/cosmos.staking.v1beta1.Msg')
    const inner = toAmino(innerUrl, reader.bytes())
    const message: Message = { '@type': typeUrl, msg: inner.value }
    return { message, amino: { type: typeUrl, value: { msg: inner.value } } }
  }
  const amino = toAmino(typeUrl, value)
  return { message: { '@type': typeUrl, ...amino.value } as Message, amino }
}

function toAmino(typeUrl: string, bytes: Uint8Array) {
  const codec = codecs[typeUrl]
  if (!codec) throw new Error(`unable to resolve type URL ${typeUrl}: tx parse error`)
  return aminoTypes.toAmino({ typeUrl, value: codec.decode(bytes) })
}

/** All of it is read by libraries of the chain. */
export function readTransaction(bytes: Uint8Array, { chainId, prefix }: Network) {
  const { bodyBytes, authInfoBytes, signatures } = TxRaw.decode(bytes)
  const { messages, memo } = TxBody.decode(bodyBytes)
  const { fee, signerInfos } = AuthInfo.decode(authInfoBytes)
  const [signer] = signerInfos
  const read = messages.map(({ typeUrl, value }) => readMessage(typeUrl, value))
  const key = signer?.publicKey
  const publicKey = key ? PubKey.decode(key.value).key : new Uint8Array()
  const isEthereum = !!key && key.typeUrl.includes('ethsecp256k1')
  const amount = fee?.amount ?? []
  const stdFee: StdFee = { amount, gas: String(fee?.gasLimit ?? 0) }

  return {
    hash: bytesToHex(sha256(bytes)).toUpperCase(),
    messages: read.map(({ message }) => message),
    memo,
    fee: amount,
    gasLimit: fee?.gasLimit ?? 0n,
    sequence: Number(signer?.sequence ?? 0),
    hasKey: !!key,
    key: key && { '@type': key.typeUrl, key: Buffer.from(publicKey).toString('base64') },
    sender: key ? writeAddress(prefix, publicKey, isEthereum) : undefined,
    /** Whether the key has signed this, as the account with the number. */
    isSigned(accountNumber: number): boolean {
      const document = serializeSignDoc({
        chain_id: chainId,
        account_number: String(accountNumber),
        sequence: String(signer?.sequence ?? 0),
        fee: stdFee,
        msgs: read.map(({ amino }) => amino),
        memo,
      })
      const hash = isEthereum ? keccak_256(document) : sha256(document)
      const [signature = new Uint8Array()] = signatures
      return secp256k1.verify(signature, hash, publicKey, { prehash: false })
    },
  }
}

export type ReadTransaction = ReturnType<typeof readTransaction>

function writeAddress(prefix: string, key: Uint8Array, isEthereum: boolean): string {
  const hash = isEthereum
    ? keccak_256(secp256k1.Point.fromBytes(key).toBytes(false).slice(1)).slice(-20)
    : ripemd160(sha256(key))
  return bech32.encode(prefix, bech32.toWords(hash))
}
