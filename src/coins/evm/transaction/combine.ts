import {
  keccak256,
  parseSignature,
  parseTransaction,
  serializeTransaction,
  type TransactionSerializable,
} from 'viem'
import { publicKeyToAddress, recoverAddress } from 'viem/utils'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'

/**
 * The signature is that of the device: 65 bytes in hexadecimal. It alone says who pays, so one of
 * another key than `publicKey` is refused.
 */
export async function combineEvmTransaction(
  unsigned: string,
  signatures: string[],
  publicKey?: string,
): Promise<string> {
  const signature = takeOnlySignature('EVM', signatures)
  if (publicKey && !(await isSignedBy(publicKey, unsigned, signature)))
    throw new WrongDeviceForAccount()
  const transaction = parseTransaction(withHexPrefix(unsigned)) as TransactionSerializable
  return serializeTransaction(transaction, parseSignature(withHexPrefix(signature)))
}

export async function isSignedBy(
  publicKey: string,
  unsigned: string,
  signature: string,
): Promise<boolean> {
  const hash = keccak256(withHexPrefix(unsigned))
  const signer = await recoverAddress({ hash, signature: withHexPrefix(signature) })
  return signer === publicKeyToAddress(withHexPrefix(publicKey))
}

export function getTransactionHash(signed: string): string {
  return keccak256(withHexPrefix(signed))
}
