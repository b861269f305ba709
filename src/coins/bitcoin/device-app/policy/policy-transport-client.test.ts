import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { expect, test } from 'vitest'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteReader } from '../../bytes/byte-reader.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import type { PsbtMap } from '../../psbt/psbt-maps.ts'
import { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import { DeviceQuestion, PolicyInstruction } from '../device-codes.ts'
import { PolicyTransportClient } from './policy-transport-client.ts'
import { createSingleSigPolicy } from './single-sig-policy.ts'

type Exchange = Generator<Uint8Array, Uint8Array, Uint8Array>

/** A device whose app is a generator: it yields its questions and returns its result. */
function connectDevice(app: (instruction: number, data: ByteReader) => Exchange) {
  let exchange: Exchange
  const transport = {
    async send(_class, instruction, _p1, _p2, data = new Uint8Array()) {
      const isNew = instruction !== PolicyInstruction.CONTINUE
      if (isNew) exchange = app(instruction, new ByteReader(data))
      const { done, value } = isNew ? exchange.next() : exchange.next(data)
      return concatBytes(value, Uint8Array.of(0x90, done ? 0x00 : 0x01))
    },
  } as Partial<DeviceTransport> as DeviceTransport
  return new PolicyTransportClient(transport)
}

function* askPreimage(hash: Uint8Array): Exchange {
  const answer = new ByteReader(yield Uint8Array.of(DeviceQuestion.GET_PREIMAGE, 0, ...hash))
  const size = answer.readVarInt()
  let preimage = answer.readVarSlice()
  while (preimage.length < size) preimage = concatBytes(preimage, yield* askMore())
  expect(sha256(preimage)).toEqual(hash)
  return preimage
}

function* askMore(): Exchange {
  const answer = new ByteReader(yield Uint8Array.of(DeviceQuestion.GET_MORE_ELEMENTS))
  return answer.readSlice(answer.readUInt8() * answer.readUInt8())
}

/** An element of a list of which only the root is known, checked as RFC 9162 says (2.1.3.2). */
function* askElement(root: Uint8Array, size: number, index: number): Exchange {
  const position = concatBytes(encodeVarint(size), encodeVarint(index))
  const question = Uint8Array.of(DeviceQuestion.GET_MERKLE_LEAF_PROOF, ...root, ...position)
  const answer = new ByteReader(yield question)
  const leafHash = answer.readSlice(32)
  const proofSize = answer.readUInt8() * 32
  let proof = answer.readSlice(answer.readUInt8() * 32)
  while (proof.length < proofSize) proof = concatBytes(proof, yield* askMore())
  let [hash, node, last] = [leafHash, index, size - 1]
  for (let offset = 0; offset < proofSize; offset += 32) {
    const sibling = proof.slice(offset, offset + 32)
    const isRight = node % 2 === 1 || node === last
    hash = sha256(concatBytes(Uint8Array.of(1), ...(isRight ? [sibling, hash] : [hash, sibling])))
    while (isRight && node % 2 === 0 && node !== 0) [node, last] = [node >> 1, last >> 1]
    ;[node, last] = [node >> 1, last >> 1]
  }
  expect([bytesToHex(hash), last]).toEqual([bytesToHex(root), 0])
  return (yield* askPreimage(leafHash)).slice(1)
}

function* askMap(commitment: ByteReader): Generator<Uint8Array, PsbtMap, Uint8Array> {
  const size = commitment.readVarInt()
  const [keys, values] = [commitment.readSlice(32), commitment.readSlice(32)]
  const map: PsbtMap = new Map()
  for (let index = 0; index < size; index++) {
    const key = yield* askElement(keys, size, index)
    map.set(bytesToHex(key), yield* askElement(values, size, index))
  }
  return map
}

const policy = createSingleSigPolicy(
  'wpkh(@0/**)',
  { masterFingerprint: Uint8Array.of(0xf5, 0xac, 0xc2, 0xfd), path: [0x80000054, 0x80000000] },
  'xpub',
)
const hmac = new Uint8Array(32)

test('the device reads a PSBT of any size through its commitments, and signs', async () => {
  const psbt = new PsbtVersion2()
  psbt.setGlobalPsbtVersion(2)
  for (let index = 0; index < 70; index++) {
    psbt.setInputOutputIndex(index, index)
    psbt.setInputSequence(index, 1)
  }
  psbt.setInputNonWitnessUtxo(69, new Uint8Array(1_000).fill(7))
  psbt.setOutputScript(0, Uint8Array.of(0x51))

  function* signLast(_instruction: number, data: ByteReader): Exchange {
    data.readSlice(64)
    expect(yield* askMap(data)).toEqual(psbt.maps.global)
    for (const maps of [psbt.maps.inputs, psbt.maps.outputs]) {
      const [size, root] = [data.readVarInt(), data.readSlice(32)]
      const index = size - 1
      const commitment = new ByteReader(yield* askElement(root, size, index))
      expect(size).toBe(maps.length)
      expect(yield* askMap(commitment)).toEqual(maps[index])
    }
    yield Uint8Array.of(DeviceQuestion.YIELD, 69, 0xab, 0xcd)
    return new Uint8Array()
  }
  let steps = 0
  const client = connectDevice(signLast)
  const signatures = await client.signPsbt(psbt, policy, hmac, () => steps++)
  expect([...signatures]).toEqual([[69, Uint8Array.of(0xab, 0xcd)]])
  expect(steps).toBe(1)
})

test('the device reads the policy of an address from its id', async () => {
  function* tellPolicy(_instruction: number, data: ByteReader): Exchange {
    data.readUInt8()
    const serialized = new ByteReader(yield* askPreimage(data.readSlice(32)))
    expect(serialized.readSlice(2)).toEqual(Uint8Array.of(2, 0))
    expect(serialized.readVarInt()).toBe(policy.descriptorTemplate.length)
    const template = yield* askPreimage(serialized.readSlice(32))
    const key = yield* askElement(serialized.readSlice(33).slice(1), 1, 0)
    return concatBytes(template, key)
  }
  const address = await connectDevice(tellPolicy).getWalletAddress(policy, hmac, 0, 5, true)
  expect(address).toBe("wpkh(@0/**)[f5acc2fd/84'/0']xpub")
})

test('the device reads a message piece by piece', async () => {
  const message = utf8ToBytes('Every piece has 64 bytes, the last one what is left. '.repeat(3))
  function* echo(_instruction: number, data: ByteReader): Exchange {
    expect(data.readSlice(5)).toEqual(Uint8Array.of(1, 0x80, 0, 0, 44))
    const count = Math.ceil(data.readVarInt() / 64)
    const root = data.readSlice(32)
    const pieces: Uint8Array[] = []
    for (let index = 0; index < count; index++) pieces.push(yield* askElement(root, count, index))
    return concatBytes(...pieces)
  }
  const signature = await connectDevice(echo).signMessage(message, [0x8000002c])
  expect(base64.decode(signature)).toEqual(message)
})
