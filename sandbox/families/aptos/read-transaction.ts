import { createPublicKey, verify } from 'node:crypto'
import {
  AccountAddress,
  Deserializer,
  RawTransaction,
  SignedTransaction,
  TransactionAuthenticatorEd25519,
  TransactionPayloadEntryFunction,
} from '@aptos-labs/ts-sdk'
import type { Call } from './run.ts'

// With the chain's own library, which takes a while to load.

export type ReadTransaction = {
  sender: string
  sequence: number
  maxGas: bigint
  gasPrice: bigint
  /** Seconds. */
  expiresAt: number
  chainId: number
  call: Call
}

export function readRaw(bytes: Uint8Array): ReadTransaction {
  const deserializer = new Deserializer(bytes)
  const raw = RawTransaction.deserialize(deserializer)
  deserializer.assertFinished()
  return describe(raw)
}

function describe(raw: RawTransaction): ReadTransaction {
  const { payload } = raw
  if (!(payload instanceof TransactionPayloadEntryFunction))
    throw new Error('No function is called')
  const { module_name: module, function_name, type_args, args } = payload.entryFunction
  return {
    sender: raw.sender.toStringLong(),
    sequence: Number(raw.sequence_number),
    maxGas: raw.max_gas_amount,
    gasPrice: raw.gas_unit_price,
    expiresAt: Number(raw.expiration_timestamp_secs),
    chainId: raw.chain_id.chainId,
    call: {
      function: `${module.address}::${module.name.identifier}::${function_name.identifier}`,
      typeArguments: type_args.map(String),
      args: args.map(arg => arg.bcsToBytes()),
    },
  }
}

/** The signature as the node's own check finds it: `isSigned` is false for none or a wrong one. */
export function readSigned(bytes: Uint8Array) {
  const deserializer = new Deserializer(bytes)
  const { raw_txn: raw, authenticator } = SignedTransaction.deserialize(deserializer)
  deserializer.assertFinished()
  if (!(authenticator instanceof TransactionAuthenticatorEd25519)) throw new Error('Another key')
  const { public_key: publicKey, signature } = authenticator
  const owner = AccountAddress.from(publicKey.authKey().derivedAddress())
  const key = createPublicKey({
    format: 'jwk',
    key: {
      kty: 'OKP',
      crv: 'Ed25519',
      x: Buffer.from(publicKey.toUint8Array()).toString('base64url'),
    },
  })
  const message = Buffer.concat([SIGNING_PREFIX, raw.bcsToBytes()])
  return {
    ...describe(raw),
    isOwner: owner.equals(raw.sender),
    isSigned: verify(null, message, key, signature.toUint8Array()),
  }
}

/** The SHA3-256 of "APTOS::RawTransaction". */
export const SIGNING_PREFIX = Buffer.from(
  'b5e97db07fa0bd0e5598aa3643a9bc6f6693bddc1a9fec9e674a461eaa00b193',
  'hex',
)
