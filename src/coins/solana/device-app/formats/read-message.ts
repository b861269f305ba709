import { type CompiledTransactionMessage, getCompiledTransactionMessageDecoder } from '@solana/kit'

/** An account of an instruction, or the place in a lookup table where its address stands. */
export type MessageAccount = { isWritable: boolean; isSigner: boolean } & (
  | { address: string; lookup?: undefined }
  | { lookup: { altAddress: string; entryIndex: number }; address?: undefined }
)

export type MessageInstruction = {
  programId: string
  accounts: MessageAccount[]
  data: Uint8Array
}

export type SolanaMessage = { instructions: MessageInstruction[]; usesLookupTables: boolean }

/** What a message does; nothing when it cannot be read or does nothing. */
export function readMessage(bytes: Uint8Array): SolanaMessage | undefined {
  const message = decodeMessage(bytes)?.message
  if (!message) return undefined
  const accounts = listAccounts(message)
  const instructions = listInstructions(message).map(({ program, accountIndices, data }) => ({
    programId: accounts[program]?.address ?? '',
    accounts: accountIndices.flatMap(index => accounts[index] ?? []),
    data: Uint8Array.from(data),
  }))
  if (instructions.length === 0) return undefined
  return { instructions, usesLookupTables: accounts.some(({ lookup }) => lookup) }
}

type Decoded = { message: CompiledTransactionMessage; end: number }

/** Of any of the three versions. What comes after the message is not looked at. */
export function decodeMessage(bytes: Uint8Array): Decoded | undefined {
  try {
    const [message, end] = getCompiledTransactionMessageDecoder().read(bytes, 0)
    return isWellFormed(message) ? { message, end } : undefined
  } catch {
    return undefined
  }
}

/** Many bytes can be read as some message; only those that make sense are one. */
function isWellFormed(message: CompiledTransactionMessage): boolean {
  const { header, staticAccounts } = message
  const { numSignerAccounts, numReadonlySignerAccounts, numReadonlyNonSignerAccounts } = header
  const count = staticAccounts.length
  const accounts = listAccounts(message)
  return (
    numReadonlySignerAccounts < numSignerAccounts &&
    numSignerAccounts + numReadonlyNonSignerAccounts <= count &&
    listInstructions(message).every(
      ({ program, accountIndices }) =>
        // Programs are never looked up.
        program < count && accountIndices.every(index => index < accounts.length),
    )
  )
}

function listInstructions(message: CompiledTransactionMessage) {
  if (message.version !== 1) {
    return message.instructions.map(({ programAddressIndex, accountIndices = [], data = [] }) => ({
      program: programAddressIndex,
      accountIndices,
      data,
    }))
  }
  return message.instructionHeaders.map(({ programAccountIndex }, index) => {
    const payload = message.instructionPayloads[index]
    return {
      program: programAccountIndex,
      accountIndices: payload?.instructionAccountIndices ?? [],
      data: payload?.instructionData ?? [],
    }
  })
}

/** First those that stand in the message, then the writable and the other ones of all tables. */
function listAccounts(message: CompiledTransactionMessage): MessageAccount[] {
  const { header, staticAccounts } = message
  const { numSignerAccounts, numReadonlySignerAccounts, numReadonlyNonSignerAccounts } = header
  const own = staticAccounts.map((address, index) => {
    const isSigner = index < numSignerAccounts
    const isWritable = isSigner
      ? index < numSignerAccounts - numReadonlySignerAccounts
      : index < staticAccounts.length - numReadonlyNonSignerAccounts
    return { address, isSigner, isWritable }
  })
  const tables = message.version === 0 ? (message.addressTableLookups ?? []) : []
  const lookUp = (isWritable: boolean) =>
    tables.flatMap(({ lookupTableAddress: altAddress, writableIndexes, readonlyIndexes }) =>
      (isWritable ? writableIndexes : readonlyIndexes).map(entryIndex => ({
        lookup: { altAddress, entryIndex },
        isSigner: false,
        isWritable,
      })),
    )
  return [...own, ...lookUp(true), ...lookUp(false)]
}
