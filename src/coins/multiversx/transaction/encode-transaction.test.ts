import { ed25519 } from '@noble/curves/ed25519.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { writeMultiversxAddress } from '../address.ts'
import { buildCall } from './build-call.ts'
import { combine } from './craft-transaction.ts'
import { encodeTransaction, hashSigned } from './encode-transaction.ts'
import { computeFee } from './estimate-fees.ts'

const keyOf = (byte: number) => new Uint8Array(32).fill(byte)
const addressOf = (byte: number) => writeMultiversxAddress(ed25519.getPublicKey(keyOf(byte)))
const config = {
  chainId: '1',
  minGasLimit: 50_000n,
  gasPrice: 10n ** 9n,
  gasPerByte: 1500n,
  gasPriceModifier: '0.01',
}
const coin = { type: 'native' }
const token = { type: 'esdt', assetReference: 'USDC-c76f1f' }

// Hashes and fees are those of the chain's own library, version 16.1. It signs with the same key, so
// one other byte of the text would give another hash.
test.each([
  ['send', coin, '2673817f8c243b2ce9a6b67c109b61f38ff9b21b13fd8e08020937db16abfd1f', 50000],
  ['send', token, 'db850781ed8b16f9eca1ebb86518cda63f695bc55cac4a75e184ed9e8795ae2d', 110930],
  ['delegate', coin, '9e8fdc6362e6c9340fb1a6ec0078927b429b68fd834ddc1201eee209765d5b28', 811380],
  ['unDelegate', coin, 'f8d22186fdb7062992367d7b2a26acecd571cf0e82a6181f868f4cd58a9881b6', 839595],
  [
    'claimRewards',
    coin,
    '788048eedbe35002d59f0773ad03a91042f433823da7b4264c3fcf8170026b6d',
    127320,
  ],
  [
    'reDelegateRewards',
    coin,
    '976c3cdb5ecc3db7d404bb1a4a0edf09df4d76260c439f2532d4d3db21cd56c6',
    824745,
  ],
  ['withdraw', coin, '218fb761ece5b65cb346a55b96e8b4aa93333c6d4cb332e72e9e1c29d0e21030', 811380],
])('%s of %o is what the chain’s library makes of it', (type, asset, hash, fee) => {
  const amount = asset === token ? 255n : 10n ** 18n
  const { value, data, gasLimit = config.minGasLimit } = buildCall({ type, asset, amount })
  const text = encodeTransaction({
    nonce: 7,
    value: String(value),
    receiver: addressOf(9),
    sender: addressOf(7),
    gasPrice: Number(config.gasPrice),
    gasLimit: Number(gasLimit),
    data,
    chainID: config.chainId,
  })
  const signature = ed25519.sign(keccak_256(utf8ToBytes(text)), keyOf(7))
  expect(hashSigned(combine(text, [bytesToHex(signature)]))).toBe(hash)
  const gas = { gasLimit, gasPrice: config.gasPrice }
  expect(computeFee(data.length, gas, config)).toBe(BigInt(fee) * 10n ** 9n)
})
