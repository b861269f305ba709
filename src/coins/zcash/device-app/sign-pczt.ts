import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import type {
  ParsedPczt,
  PcztAction,
  PcztBundle,
  PcztTransparentInput,
  PcztTransparentOutput,
  ZcashFinalizeRequest,
} from '#bridge-scripts/zcash-messages.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import { sendRequest } from '#coins/bitcoin/device-app/legacy/device-requests.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { LAST_PART, PartMark, ZcashInstruction } from './app-codes.ts'

type Signatures = Omit<ZcashFinalizeRequest, 'pcztHex'>

/** Shows the device all of a transaction, then asks for one signature for each thing that it spends. */
export async function signPczt(
  transport: DeviceTransport,
  { transparentInputs, transparentOutputs, orchardBundle, ironwoodBundle }: ParsedPczt,
): Promise<Signatures> {
  const send = async (ins: number, parts: Uint8Array[]) => {
    for (const [index, data] of parts.entries()) {
      const p1 = index === 0 ? PartMark.FIRST : PartMark.NEXT
      const p2 = index === parts.length - 1 ? LAST_PART : 0
      await sendRequest(transport, ins, { p1, p2, data })
    }
  }
  await send(ZcashInstruction.PCZT_TRANSPARENT_INPUT, listItems(transparentInputs, writeInput))
  await send(ZcashInstruction.PCZT_TRANSPARENT_OUTPUT, listItems(transparentOutputs, writeOutput))
  await send(ZcashInstruction.PCZT_ORCHARD_ACTION, listBundleParts(orchardBundle))
  await send(ZcashInstruction.PCZT_IRONWOOD_ACTION, listBundleParts(ironwoodBundle))

  const sign = async (ins: number, items: unknown[], check: (signature: Uint8Array) => void) => {
    const signatures: string[] = []
    for (const p2 of items.keys()) {
      const signature = await sendRequest(transport, ins, { p2, data: new Uint8Array() })
      check(signature)
      signatures.push(bytesToHex(signature))
    }
    return signatures
  }
  const { SIGN_PCZT_TRANSPARENT, SIGN_PCZT_ORCHARD, SIGN_PCZT_IRONWOOD } = ZcashInstruction
  const orchardActions = orchardBundle?.actions ?? []
  const ironwoodActions = ironwoodBundle?.actions ?? []
  return {
    transparentSignatures: await sign(SIGN_PCZT_TRANSPARENT, transparentInputs, checkTransparent),
    orchardSignatures: await sign(SIGN_PCZT_ORCHARD, orchardActions, checkShielded('Orchard')),
    ironwoodSignatures: await sign(SIGN_PCZT_IRONWOOD, ironwoodActions, checkShielded('Ironwood')),
  }
}

const SIGHASH_ALL = 0x01

function checkTransparent(signature: Uint8Array): void {
  const { length } = signature
  if (length < 2)
    throw new TransportError(
      `Expected a transparent signature with a trailing sighash byte, got ${length} bytes`,
    )
  const hashType = signature.at(-1) ?? 0
  if (hashType !== SIGHASH_ALL)
    throw new TransportError(
      `Expected sighash_type SIGHASH_ALL (0x01), got 0x${hashType.toString(16)}`,
    )
}

const checkShielded = (pool: string) => (signature: Uint8Array) => {
  const { length } = signature
  if (length !== 64)
    throw new TransportError(`Expected 64-byte ${pool} spendAuthSig, got ${length}`)
}

/** Placeholders, like their layout: a count, then each item in a part of its own. */
const listItems = <Item>(items: Item[], write: (item: Item) => Uint8Array) => [
  new ByteWriter().writeVarInt(items.length).buffer(),
  ...items.map(write),
]

const toBytes = (hex: unknown) => hexToBytes(typeof hex === 'string' ? hex : '')

function writeInput(input: PcztTransparentInput): Uint8Array {
  return new ByteWriter()
    .writeSlice(toBytes(input.prevoutTxid))
    .writeUInt32(Number(input.prevoutIndex ?? 0))
    .writeUInt64(input.value)
    .writeUInt32(input.sequence ?? 0xffffffff)
    .writeVarSlice(toBytes(input.scriptPubkey))
    .writeVarSlice(toBytes(input.derivation))
    .buffer()
}

function writeOutput(output: PcztTransparentOutput): Uint8Array {
  return new ByteWriter()
    .writeUInt64(output.value ?? 0)
    .writeVarSlice(toBytes(output.scriptPubkey))
    .writeVarSlice(toBytes(output.derivation))
    .buffer()
}

export function listBundleParts(bundle: PcztBundle | null): Uint8Array[] {
  const { actions = [] } = bundle ?? {}
  const count = new ByteWriter().writeVarInt(actions.length).buffer()
  if (!bundle || actions.length === 0) return [count]
  const { flags, valueBalance, anchor } = bundle
  const end = new ByteWriter()
    .writeUInt8(flags)
    .writeUInt64(Math.abs(valueBalance))
    .writeUInt8(valueBalance < 0 ? 1 : 0)
    .writeSlice(hexToBytes(anchor))
  return [count, ...actions.flatMap(listActionParts), end.buffer()]
}

function listActionParts(action: PcztAction): Uint8Array[] {
  const join = (...fields: string[]) => concatBytes(...fields.map(hexToBytes))
  const cut = (hex: string) => splitInChunks(hexToBytes(hex)).map(({ chunkedData }) => chunkedData)
  const { cvNet, nullifier, rk, spendRecipient, spendRho, spendRseed, alpha } = action
  const { notePlaintextVersion: version } = action
  const spend = new ByteWriter()
    .writeSlice(join(cvNet, nullifier, rk, spendRecipient))
    .writeUInt64(action.spendValue)
    .writeSlice(join(spendRho, spendRseed, alpha))
  const output = new ByteWriter()
    .writeSlice(hexToBytes(action.recipient))
    .writeUInt64(action.value)
    .writeSlice(join(action.rseed, action.rcv))
    .writeSlice(version === undefined ? new Uint8Array() : Uint8Array.of(version))
  return [
    spend.buffer(),
    join(action.signingPath, action.seedFingerprint),
    join(action.cmx, action.ephemeralKey),
    ...cut(action.encCiphertext),
    ...cut(action.outCiphertext),
    output.buffer(),
  ]
}
