import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { expect, test } from 'vitest'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import { hashForSignature, signHash } from '#sandbox/families/filecoin/read-message.ts'
import { readFilecoinAddress, toFilecoinText } from '../address.ts'
import { combine } from './broadcast.ts'
import {
  encodeMessage,
  encodeTokenTransfer,
  FilecoinMethod,
  readMessageText,
  toBroadcastBody,
} from './encode-message.ts'

const from = 'f1qode47ievxlxzk6z2viuovedabmn3tq6t57uqhq'
const sender = '550183864e7d04add77cabd9d5514754830058ddce1e'
const contract = `0x${'d0'.repeat(20)}`
const contractBytes = `56040a${'d0'.repeat(20)}`
const gas = { gasLimit: 2_100_000n, gasFeeCap: 100_000n, gasPremium: 1500n }
const gasBytes = '1a00200b2044000186a0430005dc'
const transferCall = `a9059cbb${'d0'.repeat(20).padStart(64, '0')}${'7'.padStart(64, '0')}`

const { Transfer, InvokeEVM } = FilecoinMethod
const none = new Uint8Array()

/** Bytes and signatures are those of @zondax/izari-filecoin 1.2.6, with the first key of the device. */
test.each([
  [
    { to: from, value: 255n, method: Transfer, params: none },
    `8a00${sender}${sender}19012c4200ff${gasBytes}0040`,
    'f2f5ad617d4cafd1267b5157889b9162083a4bc0daad0c21049cdbc1742daeed5767c6f6fcec2fdcbfcfa4913d7f2f5a017c33df498c5be0132ef13d56b629b401',
  ],
  [
    { to: contract, value: 10n ** 19n, method: InvokeEVM, params: none },
    `8a00${contractBytes}${sender}19012c49008ac7230489e80000${gasBytes}1ae525aa1540`,
    'a416cffdd9f7c549a36c38f440f64009c4da93dd65e466f657620139d4bb3bf65f3d98f6a51c0ff144fa96b95228fee3cc44ccffc9317b0875de96d4e03a23a501',
  ],
  [
    { to: contract, value: 0n, method: InvokeEVM, params: encodeTokenTransfer(contract, 7n) },
    `8a00${contractBytes}${sender}19012c40${gasBytes}1ae525aa1558465844${transferCall}`,
    'a26ac684d12edaecb6c825e132b5a099328c9a5711f70a40019badcafe64c403244d3840b90b0c88a81e546b0034f00167581d4d96d60418b7c4e01a29d48ca601',
  ],
])(
  'payment %#: the bytes are those of another library, and so is the signature',
  (call, expected, signature) => {
    const message = encodeMessage({ ...call, ...gas, from, nonce: 300n })
    expect(bytesToHex(message)).toBe(expected)
    const { privateKey } = secp256k1Key(splitDerivationPath("44'/461'/0'/0/0"))
    expect(bytesToHex(signHash(hashForSignature(message), privateKey))).toBe(signature)

    expect(toBroadcastBody(combine(expected, [signature]))).toEqual({
      message: {
        version: 0,
        to: toFilecoinText(call.to),
        from,
        nonce: 300,
        value: String(call.value),
        gaslimit: 2_100_000,
        gasfeecap: '100000',
        gaspremium: '1500',
        method: call.method,
        params: base64.encode(call.params),
      },
      signature: { type: 1, data: base64.encode(hexToBytes(signature)) },
    })
  },
)

test('an Ethereum address stands for one account, and other networks are none', () => {
  expect(toFilecoinText('0xff00000000000000000000000000000000000064')).toBe('f0100')
  expect(toFilecoinText('0xd388ab098ed3e84c0d808776440b48f685198498')).toBe(
    'f410f2oekwcmo2pueydmaq53eic2i62crtbeyuzx2gmy',
  )
  for (const text of ['t0100', `t${from.slice(1)}`, from.replace('qode', 'qodf'), '0x12', '']) {
    expect(readFilecoinAddress(text), text).toBeUndefined()
  }
})

test.each([
  ['0xC0ffee', [0xc0, 0xff, 0xee]],
  ['wP/u', [0xc0, 0xff, 0xee]],
  ['a b', [0x61, 0x20, 0x62]],
])('the bytes of %s', (text, bytes) => {
  expect([...readMessageText(text)]).toEqual(bytes)
})
