import { schnorr } from '@noble/curves/secp256k1.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { afterAll, beforeAll, vi } from 'vitest'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { setEnv } from '#core/env/env.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import type { KaspaChain } from '#sandbox/families/kaspa/chain.ts'
import { createIndexerService } from '#sandbox/families/kaspa/indexer-service.ts'
import { lockAt } from '#sandbox/families/kaspa/kaspa-app.ts'
import { hashForSignature } from '#sandbox/families/kaspa/signature-hash.ts'
import { writeAccountKey } from '../address-deriver.ts'
import type { SignableTransaction } from '../device-transaction.ts'

const path = splitDerivationPath("44'/111111'/0'")
const { publicKey, chainCode } = secp256k1Key(path).node

export const testXpub = writeAccountKey({
  publicKey: publicKey as Uint8Array,
  chainCode: chainCode as Uint8Array,
})

/** The script that locks coins to an address of the account. */
export const lockOf = (branch: number, index: number) => lockAt([...path, branch, index])

/** Signs every input as the device does. */
export function signInputs({ inputs, outputs }: SignableTransaction): string[] {
  const whole = {
    inputs: inputs.map(input => ({ transactionId: input.prevTxId, index: input.outpointIndex })),
    outputs: outputs.map(({ value, scriptPublicKey }) => ({
      amount: BigInt(value),
      script: scriptPublicKey,
    })),
  }
  return inputs.map(({ value, addressType = 0, addressIndex = 0 }, index) => {
    const spent = { amount: BigInt(value), script: lockOf(addressType, addressIndex) }
    const { privateKey } = secp256k1Key([...path, addressType, addressIndex])
    return bytesToHex(schnorr.sign(hashForSignature(whole, index, spent), privateKey))
  })
}

/** Lets the tests of a file ask the sandbox's indexer without a server. Gives the paths asked for. */
export function serveTestIndexer(getChain: () => KaspaChain) {
  const asked: string[] = []
  const controls = { asked, losesAnswers: false }
  beforeAll(() => {
    setNetworkConfig({ getCallsRetry: 0 })
    setEnv('API_KASPA_ENDPOINT', 'http://indexer.test')
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      asked.push(new URL(url).pathname)
      const answer = await createIndexerService(getChain()).answer(new Request(url, init))
      if (controls.losesAnswers && url.endsWith('/transactions')) throw new TypeError('no network')
      return answer
    })
  })
  afterAll(() => {
    vi.unstubAllGlobals()
    setEnv('API_KASPA_ENDPOINT', '')
    setNetworkConfig({ getCallsRetry: 2 })
  })
  return controls
}
