import { base64 } from '@scure/base'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { parseTonPath } from './derivation-path.ts'
import { openWallet, writeWalletAddress } from './wallet-contract.ts'

/** Unverified: what a real app expects is not known. */
export const tonSignerModule = createPlainSigner({
  checkPath: parseTonPath,
  toBytes: base64.decode,
  addressOf: publicKey => writeWalletAddress(openWallet(publicKey).address),
})
