import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { networks } from '#sandbox/families/polkadot/networks.ts'
import { writeAddress } from '../address.ts'
import { PolkadotUnknownExtension } from '../errors.ts'
import type { PolkadotData, PolkadotIntent } from '../intent.ts'
import { type Runtime, readMetadata } from '../node/runtime.ts'
import { encodeCall } from './build-call.ts'
import {
  encodeExtensions,
  encodeExtrinsic,
  getSignedBytes,
  hashExtrinsic,
} from './encode-transaction.ts'

// What @polkadot/types 16 writes for Asset Hub, with the whole description of the chain.

const accountOf = (byte: number) => writeAddress('polkadot', new Uint8Array(32).fill(byte))
const listTargets = () => Array.from({ length: 16 }, (_, index) => accountOf(index + 1))
const keyOf = (byte: number) => byte.toString(16).padStart(2, '0').repeat(32)

const network = networks.find(({ id }) => id === 'assethub_polkadot')
const runtime: Runtime = {
  specVersion: 2_000_000,
  transactionVersion: 15,
  genesisHash: `0x${keyOf(0x33)}`,
  ...readMetadata(network?.bytes ?? new Uint8Array()),
}
const options = {
  nonce: 300n,
  birth: { height: 7_000_123, hash: `0x${keyOf(0x22)}` },
  digest: new Uint8Array(32).fill(0x44),
}

const calls: [Partial<PolkadotIntent>, Partial<PolkadotData>, string][] = [
  [{ type: 'send', amount: 12_500_000_000n }, {}, `0a0300${keyOf(9)}0700dd0ee902`],
  [{ type: 'send', useAllAmount: true }, {}, `0a0400${keyOf(9)}00`],
  [
    { type: 'bond', amount: 2_500_000_000_000n },
    { isFirstBond: true, rewardDestination: 'Staked' },
    '59000b00a89c13460200',
  ],
  [{ type: 'bond', amount: 10_000_000_000n }, { isFirstBond: false }, '59010700e40b5402'],
  [{ type: 'unbond', amount: 10_000_000_000n }, {}, '59020700e40b5402'],
  [{ type: 'rebond', amount: 10_000_000_000n }, {}, '59130700e40b5402'],
  [{ type: 'withdrawUnbonded' }, {}, '590300000000'],
  [
    { type: 'nominate' },
    { validators: listTargets() },
    `590540${listTargets()
      .map((_, index) => `00${keyOf(index + 1)}`)
      .join('')}`,
  ],
  [{ type: 'chill' }, {}, '5906'],
  [{ type: 'setController' }, {}, '5908'],
  [
    { type: 'claimReward' },
    { validators: [accountOf(11)], era: '1234' },
    `5912${keyOf(11)}d2040000`,
  ],
]

const intentOf = (intent: Partial<PolkadotIntent>, data: Partial<PolkadotData>) =>
  ({
    recipient: accountOf(9),
    ...intent,
    data: { type: 'polkadot', isFirstBond: true, validators: [], numSlashingSpans: 0, ...data },
  }) as PolkadotIntent

test.each(calls)("%o has the bytes of the chain's library", (intent, data, expected) => {
  expect(bytesToHex(encodeCall(runtime, intentOf(intent, data)))).toBe(expected)
})

test('a transaction is signed, sent and named as the chain does it', () => {
  const [[intent, data, expected] = [{}, {}, '']] = calls
  const call = encodeCall(runtime, intentOf(intent, data))
  const parts = { call, ...encodeExtensions(runtime, options) }
  const signedOnly = `80841e000f000000${keyOf(0x33)}${keyOf(0x22)}01${keyOf(0x44)}`
  expect(bytesToHex(getSignedBytes(parts))).toBe(`${expected}b503b104000001${signedOnly}`)

  const signature = Uint8Array.of(0, ...new Uint8Array(64).fill(5))
  const extrinsic = encodeExtrinsic(hexToBytes(keyOf(7)), signature, parts)
  const head = `4d028400${keyOf(7)}00${keyOf(5)}${keyOf(5)}`
  expect(bytesToHex(extrinsic)).toBe(`${head}b503b104000001${expected}`)
  expect(hashExtrinsic(extrinsic)).toBe(
    '0x7e05fe87434e89d75e0d7bc0588df920364fd79519bb303444d7fd98fbfd0539',
  )
})

test('what the chain wants to have signed and nobody here knows is refused', () => {
  const { metadata } = runtime
  const [known = []] = Object.values(metadata.extrinsic.extensionsByVersion)
  const changed = known.map(one =>
    one.identifier === 'ChargeAssetTxPayment' ? { ...one, identifier: 'ChargeTwice' } : one,
  )
  const extrinsic = { ...metadata.extrinsic, extensionsByVersion: { 0: changed } }
  const strange = { ...runtime, metadata: { ...metadata, extrinsic } } as Runtime
  expect(() => encodeExtensions(strange, options)).toThrow(PolkadotUnknownExtension)
})
