import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { writeTokenTransfer } from '#core/encoding/contract-call.ts'
import { type ProtobufMessage, writeProtobuf } from '#core/encoding/protobuf.ts'
import { toHexAddress } from '../address.ts'

/** The chain's number for each thing that a transaction can do. */
const contractTypes = {
  TransferContract: 1n,
  TransferAssetContract: 2n,
  VoteWitnessContract: 4n,
  UnfreezeBalanceContract: 12n,
  WithdrawBalanceContract: 13n,
  TriggerSmartContract: 31n,
  FreezeBalanceV2Contract: 54n,
  UnfreezeBalanceV2Contract: 55n,
  WithdrawExpireUnfreezeContract: 56n,
  UnDelegateResourceContract: 58n,
}

export type TronContract = { name: keyof typeof contractTypes; fields: ProtobufMessage }

export type TronTransaction = {
  contract: TronContract
  /** Of a new block. Another branch of the chain, without it, refuses the transaction. */
  blockId: string
  /** Milliseconds since 1970, as the other time. */
  expiration: number
  timestamp: number
  memo?: string | undefined
  /** The most that a contract's work may cost, in sun. */
  feeLimit?: bigint | undefined
}

/** The part that is signed. */
export function encodeTransaction(transaction: TronTransaction): Uint8Array {
  const { contract, blockId, expiration, timestamp, memo = '', feeLimit = 0n } = transaction
  const block = hexToBytes(blockId)
  const { name, fields } = contract
  const parameter: ProtobufMessage = [
    [1, `type.googleapis.com/protocol.${name}`],
    [2, fields],
  ]
  return writeProtobuf([
    [1, block.slice(6, 8)],
    [4, block.slice(8, 16)],
    [8, BigInt(expiration)],
    [10, memo],
    [
      11,
      [
        [1, contractTypes[name]],
        [2, parameter],
      ],
    ],
    [14, BigInt(timestamp)],
    [18, feeLimit],
  ])
}

/** Two equal ones within a millisecond have the same: the chain takes them for one. */
export const hashTransaction = (raw: Uint8Array): string => bytesToHex(sha256(raw))

/** The form in which nodes take it. */
export const encodeSigned = (raw: Uint8Array, signature: Uint8Array): Uint8Array =>
  writeProtobuf([
    [1, raw],
    [2, signature],
  ])

/** The first byte of an address stays out: newer contracts refuse it. */
export const encodeTokenTransfer = (recipient: string, amount: bigint): Uint8Array =>
  hexToBytes(writeTokenTransfer(toHexAddress(recipient).slice(2), amount))
