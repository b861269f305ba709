import type { DeviceTransport } from '#core/model/device-access.ts'
import { LegacyHashMode } from '../device-codes.ts'
import {
  commitEnding,
  hashOutputs,
  requestSignature,
  type SignatureRequest,
} from './device-requests.ts'
import { type NewInput, type NewTransaction, streamUntrustedHashInputs } from './input-stream.ts'

export type SigningRequest<Input extends NewInput> = SignatureRequest & {
  transaction: NewTransaction & { inputs: Input[] }
  /** Serialised, with their count. */
  outputs: Uint8Array
  changePath?: string
  /** The user has approved the outputs. */
  onApproved?(): void
  onSigned?(): void
}

/** Has the device sign every input. The signatures end with their hash type. */
export async function signInputs<Input extends NewInput>(
  transport: DeviceTransport,
  request: SigningRequest<Input>,
): Promise<(Input & { signature: Uint8Array })[]> {
  const { transaction, outputs, changePath, onApproved, onSigned } = request
  const { inputs, hashMode } = transaction
  const stream = (streamed: NewInput[], isNew: boolean) =>
    streamUntrustedHashInputs(transport, { ...transaction, inputs: streamed }, isNew)
  const streamAll = async (streamed: NewInput[], isNew: boolean) => {
    await stream(streamed, isNew)
    await hashOutputs(transport, outputs, changePath)
    if (isNew) onApproved?.()
  }

  // Signatures that hold for amounts share one hash of the rest; the older ones have one each.
  const sharesHash = hashMode !== LegacyHashMode.PLAIN
  const isZcash = hashMode === LegacyHashMode.ZCASH // which signs all scripts
  if (sharesHash) await streamAll(isZcash ? inputs : inputs.map(withoutScript), true)
  if (isZcash) await commitEnding(transport, request)

  const signed: (Input & { signature: Uint8Array })[] = []
  for (const input of inputs) {
    if (sharesHash) await stream([input], false)
    else await streamAll(keepScriptOf(input, inputs), input === inputs[0])
    signed.push({ ...input, signature: await requestSignature(transport, input.path, request) })
    onSigned?.()
  }
  return signed
}

function keepScriptOf(chosen: NewInput, inputs: NewInput[]): NewInput[] {
  return inputs.map(input => (input === chosen ? input : withoutScript(input)))
}

function withoutScript(input: NewInput): NewInput {
  return { ...input, script: new Uint8Array() }
}
