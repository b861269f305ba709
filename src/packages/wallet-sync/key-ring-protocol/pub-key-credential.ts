import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'

/** How a signer shows its public key when it logs in. */
export type PubKeyCredential = {
  version: number
  curveId: number
  signAlgorithm: number
  publicKey: Uint8Array
}

/** As the trustchain service takes it. */
export type PubKeyCredentialJSON = Omit<PubKeyCredential, 'publicKey'> & { publicKey: string }

export function toPubkeyCredentialJSON(publicKey: string): PubKeyCredentialJSON {
  return { version: 0, curveId: 33, signAlgorithm: 1, publicKey }
}

export function readCredential(
  bytes: Uint8Array,
  offset = 0,
): { credential: PubKeyCredential; length: number } {
  const [version = 0, curveId = 0, signAlgorithm = 0, size = 0] = bytes.subarray(offset, offset + 4)
  const publicKey = bytes.slice(offset + 4, offset + 4 + size)
  return { credential: { version, curveId, signAlgorithm, publicKey }, length: 4 + size }
}

export function writeCredential(credential: PubKeyCredential): Uint8Array {
  const { version, curveId, signAlgorithm, publicKey } = credential
  return concatBytes(Uint8Array.of(version, curveId, signAlgorithm, publicKey.length), publicKey)
}

export function credentialToJSON({ publicKey, ...rest }: PubKeyCredential): PubKeyCredentialJSON {
  return { ...rest, publicKey: bytesToHex(publicKey) }
}

export function assertCredentialValidity(credential: PubKeyCredential): void {
  const { version, curveId, signAlgorithm, publicKey } = credential
  const checks = [
    ['version', version, 0],
    ['curve id', curveId, 33],
    ['sign algorithm', signAlgorithm, 1],
    ['pubkey len', publicKey.length, 33],
  ] as const
  for (const [what, value, expected] of checks) {
    if (value !== expected) throw new Error(`PubKeyCredential: Wrong ${what}: ${value}`)
  }
}
