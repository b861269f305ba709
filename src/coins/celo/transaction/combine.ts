import { parseSignature } from 'viem'
import { parseTransaction, serializeTransaction } from 'viem/celo'
import { isSignedBy } from '#coins/evm/transaction/combine.ts'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'

/** Refuses a signature that does not belong to the key that the device has named. */
export async function combineCeloTransaction(
  unsigned: string,
  signatures: string[],
  publicKey?: string,
): Promise<string> {
  const signature = takeOnlySignature('Celo', signatures)
  if (!/^(0x)?[0-9a-f]{130,}$/i.test(signature))
    throw new Error('celo: signature string must encode r, s and v (65 bytes)')
  if (publicKey && !(await isSignedBy(publicKey, unsigned, signature))) {
    throw new Error(
      "celo: there was a signing error, the recovered address doesn't match your taliso address, the operation was cancelled",
    )
  }
  return serializeTransaction(
    parseTransaction(withHexPrefix(unsigned) as `0x7b${string}`),
    parseSignature(withHexPrefix(signature)),
  )
}
