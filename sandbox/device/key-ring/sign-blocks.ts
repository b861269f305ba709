import { secp256k1 } from '@noble/curves/secp256k1.js'
import { equalBytes } from '@noble/curves/utils.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import {
  BlockPart,
  keyFieldByTag,
  OutputMode,
} from '#packages/wallet-sync/key-ring-protocol/device-app-format.ts'
import {
  BLOCK_VERSION,
  CommandType,
  Permissions,
} from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { readBytes } from '../bytes.ts'
import { type AppContext, type AppRun, StatusError } from '../device-app.ts'
import {
  type Block,
  type BlockHeader,
  type Command,
  type CommandFields,
  isSignedByIssuer,
  readBlocks,
  readCommand,
  readHeader,
  toNumber,
  toPath,
  toText,
  writeField,
  writeSigned,
} from './blocks.ts'
import {
  deriveKey,
  makeRootKey,
  openKey,
  type StreamKey,
  sealKey,
  toGroupKey,
} from './stream-key.ts'

const NO_PARENT = new Uint8Array(32)
const NULL_ISSUER = Uint8Array.of(3, ...new Uint8Array(32))

type Signer = {
  confirm: AppContext['confirm']
  privateKey: Uint8Array
  publicKey: Uint8Array
  /** The first blocks of the root and, where an existing stream goes on, of that stream. */
  known: Block[]
  parts: Uint8Array[]
  draft?: Draft
}

/** The new block, which grows command by command. */
type Draft = {
  header: BlockHeader
  commands: Command[]
  streamKey?: StreamKey
  /** The one whose name the user has just seen: nobody else gets the key. */
  newMember?: Uint8Array
  isConfirmed: boolean
}

/** Signs what its user confirms, in key rings whose root this device has signed. */
export function signBlocks({ confirm }: AppContext, privateKey: Uint8Array): AppRun {
  const publicKey = secp256k1.getPublicKey(privateKey)
  const signer: Signer = { confirm, privateKey, publicKey, known: [], parts: [] }

  return async ({ p1, p2, data }) => {
    if (p1 === BlockPart.Empty) return sign(signer)
    if (p1 === BlockPart.Command && p2 === OutputMode.TrustedParam) return addCommand(signer, data)
    if (p1 === BlockPart.BlockHeader) begin(signer, data)
    signer.parts.push(data)
    if (p1 === BlockPart.Signature) recognise(signer)
    return undefined
  }
}

function begin(signer: Signer, data: Uint8Array): void {
  const { header } = readHeader(readBytes(data))
  if (equalBytes(header.parent, NO_PARENT)) signer.known = []
  signer.parts = []
  const isNew = equalBytes(header.issuer, NULL_ISSUER)
  signer.draft = isNew ? { header, commands: [], isConfirmed: false } : undefined
}

function recognise({ parts, known, publicKey }: Signer): void {
  const [block] = readBlocks(concatBytes(...parts))
  const [root] = known
  check(
    block &&
      known.length < 2 &&
      equalBytes(block.issuer, publicKey) &&
      isSignedByIssuer(block) &&
      equalBytes(block.parent, root?.hash ?? NO_PARENT) &&
      block.commands[0]?.type === (root ? CommandType.Derive : CommandType.Seed),
  )
  known.push(block)
}

async function addCommand(signer: Signer, data: Uint8Array): Promise<Uint8Array> {
  const { draft } = signer
  const command = readCommand(readBytes(data), true)
  const answer = answers[command.type]
  check(draft && answer)
  const keyFields = await answer(signer, draft, command.fields)
  draft.commands.push({ ...command, fields: { ...command.fields, ...keyFields } })
  const written = Object.entries(keyFieldByTag).flatMap(([tag, name]) =>
    keyFields[name] ? [writeField(Number(tag), keyFields[name])] : [],
  )
  return concatBytes(...written)
}

function sign({ draft, publicKey, privateKey }: Signer): Uint8Array {
  check(draft?.isConfirmed && draft.header.version === BLOCK_VERSION)
  const signed = writeSigned({ ...draft.header, issuer: publicKey }, draft.commands)
  return concatBytes(publicKey, secp256k1.sign(signed, privateKey))
}

type Answer = (
  signer: Signer,
  draft: Draft,
  fields: CommandFields,
) => CommandFields | Promise<CommandFields>

/** The key fields that the device fills in, after its user has agreed. */
const answers: Record<number, Answer> = {
  [CommandType.Seed]: async (signer, draft) => {
    check(draft.commands.length === 0 && equalBytes(draft.header.parent, NO_PARENT))
    await ask(signer, draft, 'Create a key ring', ['Your installations will share their data.'])
    return sealForDevice(signer, makeRootKey())
  },
  [CommandType.Derive]: (signer, draft, { path = new Uint8Array() }) => {
    const [root] = signer.known
    check(root && signer.known.length === 1 && draft.commands.length === 0)
    check(equalBytes(draft.header.parent, root.hash))
    draft.streamKey = deriveKey(openFirstKey(signer, root), toPath(path))
    return sealForDevice(signer, draft.streamKey)
  },
  [CommandType.AddMember]: async (signer, draft, { name, publicKey, permissions }) => {
    getStreamKey(signer, draft)
    check(name && permissions && publicKey?.length)
    const isOwner = toNumber(permissions) === Permissions.OWNER
    await ask(signer, draft, 'Add to your key ring', [
      toText(name),
      'It will read and change what you sync.',
      ...(isOwner ? ['It may add and remove others.'] : []),
    ])
    draft.newMember = publicKey
    return {}
  },
  [CommandType.PublishKey]: (signer, draft, { recipient }) => {
    check(recipient && draft.newMember && equalBytes(recipient, draft.newMember))
    return sealKey(getStreamKey(signer, draft), recipient)
  },
  [CommandType.CloseStream]: async (signer, draft) => {
    getStreamKey(signer, draft)
    await ask(signer, draft, 'Change the key', ['Whoever is not added again reads nothing new.'])
    return {}
  },
}

async function ask({ confirm }: Signer, draft: Draft, title: string, lines: string[]) {
  await confirm(title, lines, StatusCodes.USER_REFUSED_ON_DEVICE)
  draft.isConfirmed = true
}

function sealForDevice({ publicKey }: Signer, streamKey: StreamKey): CommandFields {
  return { groupKey: toGroupKey(streamKey), ...sealKey(streamKey, publicKey) }
}

/** Fails for the root, whose key opens all streams: nobody is ever added there. */
function getStreamKey(signer: Signer, draft: Draft): StreamKey {
  const [, stream] = signer.known
  draft.streamKey ??= openFirstKey(signer, stream)
  return draft.streamKey
}

function openFirstKey({ privateKey }: Signer, block: Block | undefined): StreamKey {
  const opening = block?.commands[0]
  check(opening?.fields.groupKey)
  return openKey(opening.fields, opening.fields.groupKey, privateKey)
}

function check(condition: unknown): asserts condition {
  if (!condition) throw new StatusError(StatusCodes.SW_BAD_STATE)
}
