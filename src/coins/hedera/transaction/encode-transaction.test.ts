import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { CALL_MEMO_MAX_LENGTH, HEDERA_MEMO_MAX_LENGTH } from '../config.ts'
import {
  encodeBody,
  encodeSigned,
  type HederaBody,
  hashSigned,
  readSigned,
} from './encode-transaction.ts'

const publicKey = 'ea4a6c63e29c520abef5507b132ec5f9954776aebebe7b92421eea691446d22c'
const friend = '0x1234567890abcdef1234567890abcdef12345678'
const common = {
  payer: 1234n,
  start: { seconds: 1767225600n, nanoseconds: 123456789n },
  node: 5n,
  highestFee: 300400n,
}

type Own = Pick<HederaBody, 'action'> & Partial<HederaBody>

/** The network's own library wrote the bytes, signed them and named the transactions. */
const cases: [name: string, own: Own, body: string, signature: string, hash: string][] = [
  [
    'payment',
    {
      memo: 'Grüße 42',
      action: { type: 'transfer', recipient: { number: 98n }, amount: 1500000000n },
    },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa1222020878320a4772c3bcc39f6520343272270a250a100a060800100018621080bcc1960b18000a110a070800100018d20910ffbbc1960b1800',
    '415832afe8f74983506a4c1e0721ce902174ff28a3463c1faae7d43d1392e2bbcce36ca1313cdde5b3e1fdde07bb73fb27a011f2849984160e08ba8e2e98b109',
    '+iWOijfux5lwjlw0n0wP0uTHAJC4c9LIn4Vv0OLUO0vRLA5bpeJR7WCodZYwri8v',
  ],
  [
    'newAccount',
    { action: { type: 'transfer', recipient: { evmAddress: friend }, amount: 1n } },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa1222020878320072330a310a0d0a070800100018d209100118000a200a1a0800100022141234567890abcdef1234567890abcdef1234567810021800',
    '09223852c78f3dd5b1c472b681d4237d11a09908a00232cd9528ee9b8c73eb816b8066b3d91eb8c632f7a544f98201c656666115ee50b34884de7bb74950bd05',
    'crTxQBhx7E2/vFmyOirRNLHR36gp0El1cbIW6q7FVAxQtQEjwZDYrr7jDDbPUR2Z',
  ],
  [
    'token',
    {
      action: {
        type: 'transfer',
        recipient: { number: 9999n },
        amount: 2n ** 53n + 1n,
        token: 456858n,
      },
    },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa12220208783200723a0a0012360a0808001000189af11b12140a070800100018d209108180808080808020180012140a0708001000188f4e1082808080808080201800',
    'c68dbebbff299f61bb84c84b50b344c808f86481d1d684a5416125697ba93e15c89b62fa251e29a14ada57aa73a02e18636d59a1bea6cfcbc99ae3eaa2656f04',
    'nbYZnJpON8kSt40fS0rea3D9OJROfHbcHFQLs8EOsqwn4X77/6ySSWw59ceFo6ei',
  ],
  [
    'stake',
    { memo: 'Stake', action: { type: 'stake', nodeId: 0n } },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa122202087832055374616b657a0c12070800100018d209880100',
    '1bea84a4446d112386a3b41da058888a9d4cc546d90314119a127c9b22c3cf5cd4d0762bc0bcbfa7250d80caf7d05623fc05d21c2cddbd5725005abc9c98c10a',
    'GxW4Kjfy+u1Ba6B0Z+ynMgog5Je6fmDkxF2IcNTsuz5ozXCVfIkOkJn/kRQTnGPA',
  ],
  [
    'unstake',
    { memo: 'Unstake', action: { type: 'stake', nodeId: undefined } },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa12220208783207556e7374616b657a1512070800100018d2098801ffffffffffffffffff01',
    '0fe1af4131b2c0b0814aae23333fa9e28e3992f1fd63e6422eb90028574dd88ca6cfb32bb722e53316d6d3878f59e3683b418a72f9ce0c2b39eac34554879d03',
    'rmqFHhg8XmnWc5J4Zr5DwJT8jChUGJSN2/6qEcozW3OncofaIX0lm/f4ci+tFrfY',
  ],
  [
    'associate',
    { action: { type: 'associate', token: 456858n } },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518f0aa12220208783200c202130a070800100018d209120808001000189af11b',
    '675424588858debd0e84449c5187fd81935695a1938a86f069b8feda745a0f5705d36cb23ba4a1a195fb7b5ae25d54321fcb34923f7a4b69bc6448d126dd780e',
    '8qdlth8Qa3rJ/kGU2GmWA5FQMJ23U+eRiLOMb5EkSplL+rAC1HIP5UhA//25Sg42',
  ],
  [
    'call',
    {
      highestFee: 6500000n,
      action: {
        type: 'call',
        contract: '0xb1f616b8134f602c3bb465fb5b5e6565ccad37ed',
        recipient: friend,
        amount: 250n,
        gas: 65000n,
      },
    },
    '0a180a0b0880f2d6ca0610959aef3a12070800100018d2091800120608001000180518a0dd8c032202087832003a680a1c0800100018002214b1f616b8134f602c3bb465fb5b5e6565ccad37ed10e8fb032244a9059cbb0000000000000000000000001234567890abcdef1234567890abcdef1234567800000000000000000000000000000000000000000000000000000000000000fa',
    '947137bfb4aa8c2ca83d5596e75a0ffba9b2d655282b4a655525e5bbec4c58b07296a193e131e40efb193781a1ed43435a88c212e5a6e1411de241432a0e3100',
    'WZxENKyHonrsxmTL5Y/PXZ4yUVIBVOJXoFPGRwB4vyc+uJPHJ4iyvDV6ZHBavmS1',
  ],
]

test.each(cases)(
  '%s: bytes and hash are those of the network',
  (_, own, expected, signature, hash) => {
    const body = encodeBody({ ...common, ...own })
    expect(bytesToHex(body)).toBe(expected)
    const signed = encodeSigned(body, publicKey, signature)
    expect(hashSigned(signed)).toBe(hash)
    const { payer, start, node } = common
    expect(readSigned(signed)).toMatchObject({ payer, start, node, kind: own.action.type })
  },
)

test('with the longest memo, the device still takes all in one message', () => {
  const common = {
    payer: 99_999_999n,
    start: { seconds: 1767225600n, nanoseconds: 999999999n },
    node: 999n,
    highestFee: 10n ** 10n,
  }
  const contract = `0x${'ab'.repeat(20)}`
  const call = { type: 'call', contract, recipient: contract, amount: 1n, gas: 999_999n } as const
  const amount = 2n ** 62n
  const transfer = { type: 'transfer', recipient: { number: 99_999_999n }, amount } as const
  const keyIndex = 4
  for (const [action, length] of [
    [call, CALL_MEMO_MAX_LENGTH],
    [{ ...transfer, token: 99_999_999n }, HEDERA_MEMO_MAX_LENGTH],
  ] as const) {
    const body = encodeBody({ ...common, memo: 'm'.repeat(length), action })
    expect(keyIndex + body.length).toBeLessThanOrEqual(255)
  }
})
