import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import {
  cvToString,
  deserializeTransaction,
  isSingleSig,
  PayloadType,
  publicKeyToAddress,
  type StacksTransactionWire,
  TransactionSigner,
  wireToPostCondition,
} from '@stacks/transactions'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { createPlainApp } from '../../device/plain-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'

const publicKeyAt = (path: number[]) => secp256k1.getPublicKey(secp256k1Key(path).privateKey)
const addressOf = (key: Uint8Array): string => publicKeyToAddress(bytesToHex(key), 'mainnet')

export const addressAt = (account: number): string =>
  addressOf(publicKeyAt(splitDerivationPath(`44'/5757'/0'/0/${account}`)))

/** The library takes a key with this ending for a short one. */
export const privateKeyAt = (path: number[]): string =>
  `${bytesToHex(secp256k1Key(path).privateKey)}01`

export const stacksApp = createPlainApp({
  name: 'Stacks',
  version: '0.24.1',
  currencyId: 'stacks',
  publicKeyAt,
  addressOf,
  review(bytes) {
    const transaction = readTransaction(bytes)
    return transaction ? describe(transaction) : [`Message ${new TextDecoder().decode(bytes)}`]
  },
  sign(path, bytes) {
    const transaction = readTransaction(bytes)
    if (!transaction) {
      const signature = secp256k1.sign(sha256(bytes), secp256k1Key(path).privateKey, {
        prehash: false,
        format: 'recovered',
      })
      return signature
    }
    new TransactionSigner(transaction).signOrigin(privateKeyAt(path))
    const { spendingCondition } = transaction.auth
    if (!isSingleSig(spendingCondition)) throw new Error('several keys')
    return hexToBytes(spendingCondition.signature.data)
  },
})

function readTransaction(bytes: Uint8Array): StacksTransactionWire | undefined {
  try {
    return deserializeTransaction(bytes)
  } catch {
    return undefined
  }
}

function describe({ payload, auth, postConditions }: StacksTransactionWire): string[] {
  const { fee, nonce } = auth.spendingCondition
  const terms = [`Fee ${writeCoins('stacks', fee)}`, `Nonce ${nonce}`]
  if (payload.payloadType === PayloadType.TokenTransfer) {
    const { recipient, amount, memo } = payload
    const note = memo.content.replaceAll('\0', '')
    return [
      `Send ${writeCoins('stacks', amount)}`,
      cvToString(recipient),
      ...(note ? [`Memo ${note}`] : []),
      ...terms,
    ]
  }
  if (payload.payloadType !== PayloadType.ContractCall) throw new Error('unknown payload')
  const conditions = postConditions.values
    .map(wire => (wire.type === 5 ? wireToPostCondition(wire) : undefined))
    .map(condition => JSON.stringify(condition))
  const call = `Call ${payload.contractName.content}.${payload.functionName.content}`
  return [call, ...payload.functionArgs.map(value => cvToString(value)), ...conditions, ...terms]
}
