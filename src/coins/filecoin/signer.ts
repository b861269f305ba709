import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { keyToAddress } from './address.ts'

/** Nobody has tried it with a real device app: what it answers is checked against its key. */
export const filecoinSigner = createPlainSigner({ addressOf: keyToAddress })
