import { base64 } from '@scure/base'
import type { AnyTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'

export type CloudSyncCipher = ReturnType<typeof createCloudSyncCipher>

/** Packs an object so that only the members of the key ring can read it. */
export function createCloudSyncCipher(
  sdk: Pick<AnyTrustchainSDK, 'encryptUserData' | 'decryptUserData'>,
) {
  return {
    async encrypt(trustchain: Trustchain, data: object): Promise<string> {
      const text = new TextEncoder().encode(JSON.stringify(data))
      const packed = await pipe(text, new CompressionStream('deflate'))
      return base64.encode(await sdk.encryptUserData(trustchain, packed))
    },

    async decrypt(trustchain: Trustchain, payload: string): Promise<unknown> {
      const packed = await sdk.decryptUserData(trustchain, base64.decode(payload))
      const text = await pipe(packed, new DecompressionStream('deflate'))
      return JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(text))
    },
  }
}

/** In both, "deflate" is the zlib format. */
async function pipe(
  bytes: Uint8Array,
  stream: CompressionStream | DecompressionStream,
): Promise<Uint8Array> {
  const piped = new Blob([bytes as Uint8Array<ArrayBuffer>]).stream().pipeThrough(stream)
  return new Uint8Array(await new Response(piped).arrayBuffer())
}
