import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteArrayBuilder } from '#device/apdu/byte-array-builder.ts'
import { ByteReader } from '../../bytes/byte-reader.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import { UnexpectedDeviceRequest } from '../../errors.ts'
import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import { DeviceClass, POLICY_QUESTION_STATUS, PolicyInstruction } from '../device-codes.ts'
import { commitToPsbt } from './committed-psbt.ts'
import { DeviceRequestInterpreter } from './device-request-interpreter.ts'
import { MerkleTree } from './merkle-tree.ts'
import { getWalletId, type SingleSigPolicy, serializePolicy } from './single-sig-policy.ts'

// The device knows an account by its policy: a descriptor such as `wpkh(@0/**)`, and the keys in it.
// 1. `single-sig-policy.ts` writes the policy, whose hash is its id.
// 2. What the device gets first are roots of hash trees (`merkle-tree.ts`): of the policy, the keys, and each
//    map of the transaction (`committed-psbt.ts`).
// 3. It then asks for what it wants to read. `device-request-interpreter.ts` answers from what was
//    committed, and nothing else; the device checks each answer against the root.
// 4. Signatures come as such questions, too, one for each input.
// https://github.com/bitcoin/bips/blob/master/bip-0388.mediawiki

const MESSAGE_PIECE = 64

/** The requests of the policy protocol. Hardened levels of paths have their top bit set. */
export class PolicyTransportClient {
  private readonly transport: DeviceTransport

  constructor(transport: DeviceTransport) {
    this.transport = transport
  }

  async getExtendedPubkey(display: boolean, path: number[]): Promise<string> {
    const data = concatBytes(Uint8Array.of(display ? 1 : 0), encodePath(path))
    return toText(await this.request(PolicyInstruction.GET_EXTENDED_PUBKEY, data))
  }

  getMasterFingerprint(): Promise<Uint8Array> {
    return this.request(PolicyInstruction.GET_MASTER_FINGERPRINT, new Uint8Array())
  }

  async getWalletAddress(
    policy: SingleSigPolicy,
    hmac: Uint8Array,
    change: number,
    addressIndex: number,
    display: boolean,
  ): Promise<string> {
    const data = new ByteArrayBuilder()
      .add8BitUIntToData(display ? 1 : 0)
      .addBufferToData(getWalletId(policy))
      .addBufferToData(hmac)
      .add8BitUIntToData(change)
      .add32BitUIntToData(addressIndex)
      .build()
    const interpreter = new DeviceRequestInterpreter()
    addPolicy(interpreter, policy)
    return toText(await this.request(PolicyInstruction.GET_WALLET_ADDRESS, data, interpreter))
  }

  /** The signatures by the index of their input. Inputs that are not the device's have none. */
  async signPsbt(
    psbt: PsbtVersion2,
    policy: SingleSigPolicy,
    hmac: Uint8Array,
    onProgress: () => void,
  ): Promise<Map<number, Uint8Array>> {
    const { global, inputs, outputs } = commitToPsbt(psbt.maps)
    const interpreter = new DeviceRequestInterpreter(onProgress)
    addPolicy(interpreter, policy)
    for (const map of [global, ...inputs, ...outputs]) interpreter.addKnownMapping(map)
    const lists = [inputs, outputs].map(maps => maps.map(({ commitment }) => commitment))
    for (const list of lists) interpreter.addKnownList(list)
    const data = concatBytes(
      getWalletId(policy),
      hmac,
      global.commitment,
      ...lists.flatMap(encodeListCommitment),
    )
    await this.request(PolicyInstruction.SIGN_PSBT, data, interpreter)
    return new Map(interpreter.getYielded().map(result => readSignature(result, inputs.length)))
  }

  /** The signature as base64 text. */
  async signMessage(message: Uint8Array, path: number[]): Promise<string> {
    const pieces = splitBytes(message, MESSAGE_PIECE)
    const interpreter = new DeviceRequestInterpreter()
    interpreter.addKnownList(pieces)
    const root = MerkleTree.fromElements(pieces).getRoot()
    const data = concatBytes(encodePath(path), encodeVarint(message.length), root)
    return base64.encode(await this.request(PolicyInstruction.SIGN_MESSAGE, data, interpreter))
  }

  /** Answers the device's questions until it gives its result. */
  private async request(
    instruction: number,
    data: Uint8Array,
    interpreter = new DeviceRequestInterpreter(),
  ): Promise<Uint8Array> {
    let reply = await this.send(instruction, data)
    while (reply.isQuestion) {
      reply = await this.send(PolicyInstruction.CONTINUE, interpreter.execute(reply.data))
    }
    return reply.data
  }

  private async send(instruction: number, data: Uint8Array) {
    const statuses = [StatusCodes.OK, POLICY_QUESTION_STATUS]
    const reply = await this.transport.send(DeviceClass.POLICY, instruction, 0, 0, data, statuses)
    const [high = 0, low = 0] = reply.slice(-2)
    return { data: reply.slice(0, -2), isQuestion: high * 256 + low === POLICY_QUESTION_STATUS }
  }
}

/** What the device needs to read a policy of which it is told the id. */
function addPolicy(interpreter: DeviceRequestInterpreter, policy: SingleSigPolicy): void {
  interpreter.addKnownPreimage(serializePolicy(policy))
  interpreter.addKnownPreimage(utf8ToBytes(policy.descriptorTemplate))
  interpreter.addKnownList(policy.keys.map(key => utf8ToBytes(key)))
}

function encodeListCommitment(elements: Uint8Array[]): Uint8Array {
  return concatBytes(encodeVarint(elements.length), MerkleTree.fromElements(elements).getRoot())
}

function readSignature(result: Uint8Array, inputCount: number): [number, Uint8Array] {
  const reader = new ByteReader(result)
  const index = reader.readVarInt()
  if (index >= inputCount)
    throw new UnexpectedDeviceRequest(`The device signed input ${index} of ${inputCount}`)
  return [index, reader.readRest()]
}

function encodePath(path: number[]): Uint8Array {
  const bytes = new ByteArrayBuilder().add8BitUIntToData(path.length)
  for (const level of path) bytes.add32BitUIntToData(level)
  return bytes.build()
}

function splitBytes(bytes: Uint8Array, size: number): Uint8Array[] {
  const count = Math.ceil(bytes.length / size)
  return Array.from({ length: count }, (_, index) => bytes.slice(index * size, (index + 1) * size))
}

function toText(bytes: Uint8Array): string {
  return new TextDecoder().decode(bytes)
}
