import { createPlainSigner } from '#device/signers/plain-signer.ts'

const SECP256K1 = 0x40

export const xrpSignerModule = createPlainSigner({ p2: SECP256K1 })
