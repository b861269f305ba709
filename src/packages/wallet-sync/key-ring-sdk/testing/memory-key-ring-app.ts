import { concatBytes } from '@noble/hashes/utils.js'
import { from, type Observable } from 'rxjs'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import {
  type Command,
  type CommandBlock,
  type CommandOf,
  decodeBlocks,
  EMPTY_BYTES,
  hashCommandBlock,
  readCommand,
} from '#packages/wallet-sync/key-ring-protocol/command-block.ts'
import {
  BlockPart,
  KeyRingApp,
  keyFieldByTag,
  OutputMode,
} from '#packages/wallet-sync/key-ring-protocol/device-app-format.ts'
import {
  readFields,
  readValue,
  writeField,
} from '#packages/wallet-sync/key-ring-protocol/fields.ts'
import {
  hashLoginChallenge,
  readLoginChallenge,
} from '#packages/wallet-sync/key-ring-protocol/login-challenge.ts'
import { writeCredential } from '#packages/wallet-sync/key-ring-protocol/pub-key-credential.ts'
import {
  isSignatureValid,
  randomKeypair,
  sign,
} from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { fillInKeys } from '#packages/wallet-sync/key-ring-protocol/software-device.ts'
import {
  deriveStreamKey,
  makeStreamKey,
  openStreamKey,
} from '#packages/wallet-sync/key-ring-protocol/stream-key.ts'
import { CommandType } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'

/** The key-ring app of one seed, for tests. */
export class MemoryKeyRingApp {
  readonly keyPair = randomKeypair()
  /** Every question is refused with this status. */
  refusal: number | undefined
  private parts: Uint8Array[] = []
  private known: CommandBlock[] = []
  private commands: Command[] = []
  private streamKey: Uint8Array | undefined

  /** Takes the place of the road to a device. */
  withDevice =
    () =>
    <Value>(job: (transport: DeviceTransport) => Observable<Value>): Observable<Value> =>
      from(job({ send: this.send } as unknown as DeviceTransport))

  private send = async (...[, instruction, part, output, data = EMPTY_BYTES]: SendArguments) => {
    if (this.refusal) throw new TransportStatusError(this.refusal)
    const answer =
      instruction === KeyRingApp.getSeedId ? this.logIn(data) : this.takePart(part, output, data)
    return concatBytes(answer, Uint8Array.of(0x90, 0))
  }

  private logIn(data: Uint8Array): Uint8Array {
    const { publicKey } = this.keyPair
    const signature = sign(hashLoginChallenge(readLoginChallenge(data)), this.keyPair)
    const credential = { version: 0, curveId: 33, signAlgorithm: 1, publicKey }
    return concatBytes(writeCredential(credential), signature, Uint8Array.of(1))
  }

  private takePart(part: number, output: number, data: Uint8Array): Uint8Array {
    if (part === BlockPart.Empty) return this.finish()
    if (part === BlockPart.BlockHeader) {
      this.parts = []
      this.commands = []
      if (readValue('hash', readFields(data)[1]).every(byte => byte === 0)) this.known = []
    }
    this.parts.push(data)
    if (part === BlockPart.Signature) this.recognise()
    return output === OutputMode.TrustedParam ? this.answerCommand(data) : EMPTY_BYTES
  }

  private recognise(): void {
    const [block] = decodeBlocks(concatBytes(...this.parts))
    const isOwn = String(block?.issuer) === String(this.keyPair.publicKey)
    if (!block || !isOwn || !isSignatureValid(block)) throw new TransportStatusError(0xb007)
    this.known.push(block)
  }

  private answerCommand(data: Uint8Array): Uint8Array {
    const command = readCommand(readFields(data)[0])
    if (this.commands.length === 0) this.streamKey = this.findStreamKey(command)
    const filled = fillInKeys(command, this.streamKey as Uint8Array, this.keyPair.publicKey)
    this.commands.push(filled)
    const values = filled as unknown as Record<string, Uint8Array | undefined>
    const fields = Object.entries(keyFieldByTag).flatMap(([tag, name]) =>
      values[name] ? [writeField(Number(tag), values[name])] : [],
    )
    return concatBytes(...fields)
  }

  private findStreamKey(first: Command): Uint8Array {
    if (first.type === CommandType.Seed) return makeStreamKey()
    const [seed, derivation] = this.known.map(({ commands }) => commands[0])
    const { groupKey, ...sealed } = seed as CommandOf<typeof CommandType.Seed>
    const rootKey = openStreamKey(sealed, groupKey, this.keyPair)
    const opening = first.type === CommandType.Derive ? first : derivation
    return opening?.type === CommandType.Derive ? deriveStreamKey(rootKey, opening.path) : rootKey
  }

  private finish(): Uint8Array {
    const [version, parent] = readFields(this.parts[0] ?? EMPTY_BYTES)
    const { publicKey: issuer } = this.keyPair
    const block: CommandBlock = {
      version: readValue('number', version),
      parent: readValue('hash', parent),
      issuer,
      commands: this.commands,
      signature: EMPTY_BYTES,
    }
    return concatBytes(issuer, sign(hashCommandBlock(block), this.keyPair))
  }
}

type SendArguments = [
  instructionClass: number,
  instruction: number,
  p1: number,
  p2: number,
  data?: Uint8Array,
]
