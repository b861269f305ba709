import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '../../bytes/byte-reader.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import { UnexpectedDeviceRequest } from '../../errors.ts'
import { DeviceQuestion } from '../device-codes.ts'
import type { MerkleCommittedMap } from './merkle-committed-map.ts'
import { MerkleTree, toLeafPreimage } from './merkle-tree.ts'

/** The data of one APDU, less what stands before the elements in an answer. */
const ANSWER_SIZE = 255
const PROOF_HASHES = Math.floor((ANSWER_SIZE - 34) / 32)
const ELEMENTS_SIZE = ANSWER_SIZE - 2

/**
 * Answers what the device asks during one exchange. It knows only hashes, and checks by them each
 * piece that it is given. What does not fit into an answer waits until the device asks for more.
 */
export class DeviceRequestInterpreter {
  private readonly preimages = new Map<string, Uint8Array>()
  private readonly roots = new Map<string, MerkleTree>()
  private readonly yielded: Uint8Array[] = []
  private readonly onProgress: () => void
  /** What waits for the device to ask for more: elements of one length, joined. */
  private queue = { elementLength: 1, bytes: new Uint8Array() }

  private readonly handlers: Readonly<Record<number, (payload: Uint8Array) => Uint8Array>> = {
    [DeviceQuestion.YIELD]: payload => this.takeResult(payload),
    [DeviceQuestion.GET_PREIMAGE]: payload => this.getPreimage(payload),
    [DeviceQuestion.GET_MERKLE_LEAF_PROOF]: payload => this.getLeafProof(payload),
    [DeviceQuestion.GET_MERKLE_LEAF_INDEX]: payload => this.getLeafIndex(payload),
    [DeviceQuestion.GET_MORE_ELEMENTS]: payload => this.getMoreElements(payload),
  }

  constructor(onProgress: () => void = () => {}) {
    this.onProgress = onProgress
  }

  addKnownPreimage(preimage: Uint8Array): void {
    this.preimages.set(bytesToHex(sha256(preimage)), preimage)
  }

  addKnownList(elements: Uint8Array[]): void {
    const leafHashes = elements.map(element => {
      const preimage = toLeafPreimage(element)
      const hash = sha256(preimage)
      this.preimages.set(bytesToHex(hash), preimage)
      return hash
    })
    const tree = new MerkleTree(leafHashes)
    this.roots.set(bytesToHex(tree.getRoot()), tree)
  }

  addKnownMapping({ keys, values }: MerkleCommittedMap): void {
    this.addKnownList(keys)
    this.addKnownList(values)
  }

  /** What the device handed over, in order. */
  getYielded(): Uint8Array[] {
    return this.yielded
  }

  execute(request: Uint8Array): Uint8Array {
    const [code] = request
    if (code === undefined) throw new UnexpectedDeviceRequest('Unexpected empty command')
    const handler = this.handlers[code]
    if (!handler) throw new UnexpectedDeviceRequest(`Unexpected command code ${code}`)
    return handler(request.slice(1))
  }

  private takeResult(payload: Uint8Array): Uint8Array {
    this.yielded.push(payload)
    this.onProgress()
    return new Uint8Array()
  }

  private getPreimage(payload: Uint8Array): Uint8Array {
    expectLength(payload, 33)
    if (payload[0] !== 0)
      throw new UnexpectedDeviceRequest('Unsupported request, the first byte should be 0')
    const hash = bytesToHex(payload.slice(1))
    const preimage = this.preimages.get(hash)
    if (!preimage) throw new UnexpectedDeviceRequest(`Requested unknown preimage for: ${hash}`)
    const size = encodeVarint(preimage.length)
    const count = Math.min(ANSWER_SIZE - size.length - 1, preimage.length)
    this.addToQueue(1, preimage.subarray(count))
    return concatBytes(size, Uint8Array.of(count), preimage.subarray(0, count))
  }

  private getLeafProof(payload: Uint8Array): Uint8Array {
    if (payload.length < 34)
      throw new UnexpectedDeviceRequest('Invalid request, expected at least 34 bytes')
    const root = bytesToHex(payload.slice(0, 32))
    const { size, index } = readTreePosition(payload.slice(32))
    const tree = this.roots.get(root)
    if (!tree)
      throw new UnexpectedDeviceRequest(`Requested Merkle leaf proof for unknown tree: ${root}`)
    if (index >= size || size !== tree.size())
      throw new UnexpectedDeviceRequest('Invalid index or tree size.')
    if (this.queue.bytes.length > 0)
      throw new UnexpectedDeviceRequest(
        'This command should not execute when the queue is not empty.',
      )
    const proof = tree.getProof(index)
    const hashes = proof.slice(0, PROOF_HASHES)
    this.addToQueue(32, concatBytes(...proof.slice(PROOF_HASHES)))
    const counts = Uint8Array.of(proof.length, hashes.length)
    return concatBytes(tree.getLeafHash(index), counts, ...hashes)
  }

  private getLeafIndex(payload: Uint8Array): Uint8Array {
    expectLength(payload, 64)
    const root = bytesToHex(payload.slice(0, 32))
    const leafHash = bytesToHex(payload.slice(32))
    const tree = this.roots.get(root)
    if (!tree)
      throw new UnexpectedDeviceRequest(`Requested Merkle leaf index for unknown root: ${root}`)
    const index = tree.getLeaves().findIndex(hash => bytesToHex(hash) === leafHash)
    return index < 0 ? Uint8Array.of(0, 0) : Uint8Array.of(1, ...encodeVarint(index))
  }

  private getMoreElements(payload: Uint8Array): Uint8Array {
    expectLength(payload, 0)
    const { elementLength, bytes } = this.queue
    if (bytes.length === 0) throw new UnexpectedDeviceRequest('No elements to get')
    const count = Math.floor(Math.min(ELEMENTS_SIZE, bytes.length) / elementLength)
    const size = count * elementLength
    this.queue = { elementLength, bytes: bytes.subarray(size) }
    return concatBytes(Uint8Array.of(count, elementLength), bytes.subarray(0, size))
  }

  private addToQueue(elementLength: number, bytes: Uint8Array): void {
    if (bytes.length === 0) return
    const { queue } = this
    if (queue.bytes.length > 0 && queue.elementLength !== elementLength)
      throw new UnexpectedDeviceRequest(
        'The queue contains elements with different byte length, which is not expected',
      )
    this.queue = { elementLength, bytes: concatBytes(queue.bytes, bytes) }
  }
}

function expectLength(payload: Uint8Array, length: number): void {
  if (payload.length !== length)
    throw new UnexpectedDeviceRequest('Invalid request, unexpected trailing data')
}

function readTreePosition(bytes: Uint8Array): { size: number; index: number } {
  const reader = new ByteReader(bytes)
  try {
    return { size: reader.readVarInt(), index: reader.readVarInt() }
  } catch (cause) {
    const message = "Invalid request, couldn't parse tree_size or leaf_index"
    throw new UnexpectedDeviceRequest(message, {}, { cause })
  }
}
