import type { DeviceTransport } from '#core/model/device-access.ts'
import {
  type Command,
  type CommandBlock,
  EMPTY_BYTES,
  encodeBlockHeader,
  encodeCommand,
  encodeSignature,
} from './command-block.ts'
import type { TrustchainSigner } from './command-stream.ts'
import { BlockPart, KeyRingApp, keyFieldByTag, OutputMode } from './device-app-format.ts'
import { readFields } from './fields.ts'
import {
  assertCredentialValidity,
  type PubKeyCredential,
  readCredential,
} from './pub-key-credential.ts'
import { CommandType } from './wire-format.ts'

export type SeedId = {
  pubkeyCredential: PubKeyCredential
  signature: Uint8Array
  attestationResult: Uint8Array
}

/** The key-ring app on the device. It asks its user before it signs. */
export class ApduDevice implements TrustchainSigner {
  private readonly transport: Pick<DeviceTransport, 'send'>

  constructor(transport: Pick<DeviceTransport, 'send'>) {
    this.transport = transport
  }

  /** Signs a login challenge with the key of the seed. */
  async getSeedId(challenge: Uint8Array): Promise<SeedId> {
    const answer = await this.ask(KeyRingApp.getSeedId, 0, 0, challenge)
    const { credential, length } = readCredential(answer)
    assertCredentialValidity(credential)
    return {
      pubkeyCredential: credential,
      signature: answer.slice(length, length + 64),
      attestationResult: answer.slice(length + 64),
    }
  }

  async sign(chain: readonly CommandBlock[]): Promise<CommandBlock> {
    const block = chain.at(-1)
    if (!block) throw new Error('There is no block to sign')
    for (const known of listKnownBlocks(chain)) {
      await this.sendPart(BlockPart.BlockHeader, encodeBlockHeader(known))
      for (const index of known.commands.keys()) {
        await this.sendPart(BlockPart.Command, encodeCommand(known, index))
      }
      await this.sendPart(BlockPart.Signature, encodeSignature(known))
    }
    await this.sendPart(BlockPart.BlockHeader, encodeBlockHeader(block))
    const commands: Command[] = []
    for (const [index, command] of block.commands.entries()) {
      const part = encodeCommand(block, index)
      const answer = await this.sendPart(BlockPart.Command, part, OutputMode.TrustedParam)
      commands.push({ ...command, ...readKeyFields(answer) } as Command)
    }
    const answer = await this.sendPart(BlockPart.Empty, EMPTY_BYTES, OutputMode.TrustedParam)
    return { ...block, commands, issuer: answer.slice(0, 33), signature: answer.slice(33) }
  }

  private sendPart(part: number, data: Uint8Array, output: number = OutputMode.None) {
    return this.ask(KeyRingApp.signBlock, part, output, data)
  }

  private async ask(instruction: number, p1: number, p2: number, data: Uint8Array) {
    const answer = await this.transport.send(KeyRingApp.CLA, instruction, p1, p2, data)
    return answer.slice(0, -2)
  }
}

/** The device finds its keys in what it signed itself: the beginnings of root and stream. */
function listKnownBlocks(chain: readonly CommandBlock[]): readonly CommandBlock[] {
  const signed = chain.slice(0, -1)
  return signed.slice(0, signed[1]?.commands[0]?.type === CommandType.Derive ? 2 : 1)
}

function readKeyFields(answer: Uint8Array): Record<string, Uint8Array> {
  const names: Partial<Record<number, string>> = keyFieldByTag
  return Object.fromEntries(
    readFields(answer).flatMap(({ type, value }) => (names[type] ? [[names[type], value]] : [])),
  )
}
