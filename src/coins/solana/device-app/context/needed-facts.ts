import type { DecodedInstruction } from '../decoder/decode-instruction.ts'
import type { MessageAccount, MessageInstruction } from '../formats/read-message.ts'
import type {
  AccountIndices,
  InstructionDescriptor,
  ValueSource,
} from './instruction-descriptor.ts'

/** An address, or the place in a lookup table where it stands. */
export type Place = Pick<MessageAccount, 'address' | 'lookup'>
export type NameToFind = { place: Place; types: string[]; sources: string[] }

/** What the device must know besides the instructions, each thing once. */
export type NeededFacts = {
  /** Which token these hold, and for whom. */
  tokenAccounts: Map<string, Place>
  mints: Map<string, Place>
  names: Map<string, NameToFind>
}

export const noFacts = (): NeededFacts => ({
  tokenAccounts: new Map(),
  mints: new Map(),
  names: new Map(),
})

export function addNeededFacts(
  { tokenAccounts, mints, names }: NeededFacts,
  instruction: MessageInstruction,
  descriptor: InstructionDescriptor,
  { leaves }: DecodedInstruction,
): void {
  const find = (value: ValueSource): Place | undefined => {
    if (value.source === 'CONSTANT') return { address: value.data }
    if (value.source === 'ACCOUNT_PATH') return instruction.accounts[value.account_index]
    const leaf = leaves.find(({ path }) => path === value.argument_path)
    return typeof leaf?.value === 'string' ? { address: leaf.value } : undefined
  }
  const addMint = (value: ValueSource | undefined) => {
    const mint = value && find(value)
    if (mint) mints.set(toKey(mint), mint)
  }
  const addTokenAccounts = (accounts: readonly Place[]) => {
    for (const account of accounts) tokenAccounts.set(toKey(account), account)
  }

  for (const { token_value } of descriptor.mintAssociations) addMint(token_value)
  for (const owned of descriptor.ownerAssociations) {
    addTokenAccounts(listPresent(instruction, owned))
  }
  for (const port of descriptor.valueFlowPorts) {
    if (port.token_value) addMint(port.token_value)
    else addTokenAccounts(listPresent(instruction, port))
  }
  for (const { value_kind: kind, account_index: index, token } of descriptor.accountResets) {
    if (kind !== 'SPL_TOKEN') continue
    addMint(token)
    addTokenAccounts(instruction.accounts.slice(index, index + 1))
  }
  for (const { value, format, types, sources } of descriptor.displayFields) {
    const place = find(value)
    if (format === 'TOKEN') addMint(value)
    if (format === 'ADDRESS' && place) names.set(toKey(place), { place, types, sources })
  }
}

function listPresent(
  { programId, accounts }: MessageInstruction,
  { account_indices: indices, optional_account_strategy: strategy }: AccountIndices,
): Place[] {
  return indices
    .flatMap(index => accounts[index] ?? [])
    .filter(({ address }) => strategy === 'OMITTED' || address !== programId)
}

const toKey = ({ address, lookup }: Place) =>
  address ?? `${lookup?.altAddress}:${lookup?.entryIndex}`
