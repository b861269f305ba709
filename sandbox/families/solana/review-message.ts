import {
  type CompiledTransactionMessage,
  getCompiledTransactionMessageDecoder,
  getU64Decoder,
} from '@solana/kit'
import { SYSTEM_PROGRAM_ADDRESS } from '@solana-program/system'
import { ASSOCIATED_TOKEN_PROGRAM_ADDRESS, TOKEN_PROGRAM_ADDRESS } from '@solana-program/token'
import { BigNumber } from '#core/amounts/big-number.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from '../../device/device-app.ts'
import type { InstructionField } from './descriptors.ts'
import type { Knowledge } from './knowledge.ts'
import { TOKEN_2022_PROGRAM } from './programs.ts'
import { explainInstruction } from './read-instruction.ts'

type Instruction = { program: string; accounts: string[]; data: Uint8Array }
/** The lines for the user; nothing for what the app does not know. */
type Review = (instruction: Instruction, knowledge: Knowledge) => string[] | undefined

const COMPUTE_BUDGET_PROGRAM = 'ComputeBudget111111111111111111111111111111'

const reviews: Record<string, Review> = {
  // It sets the price, which stands among the fees.
  [COMPUTE_BUDGET_PROGRAM]: () => [],
  [ASSOCIATED_TOKEN_PROGRAM_ADDRESS]: ({ accounts }) => [`Open a token account: ${accounts[1]}`],
  [TOKEN_PROGRAM_ADDRESS]: reviewToken,
  [TOKEN_2022_PROGRAM]: reviewToken,
}

export function reviewMessage(
  bytes: Uint8Array,
  signer: string,
  knowledge: Knowledge,
): string[] | undefined {
  const message = decode(bytes)
  if (message.version === 1 || message.staticAccounts[0] !== signer) return undefined
  const accounts = listAccounts(message, knowledge)
  const lines = message.instructions.map(({ programAddressIndex, accountIndices = [], data }) => {
    const instruction = {
      program: accounts[programAddressIndex] ?? '',
      accounts: accountIndices.map(index => accounts[index] ?? ''),
      data: Uint8Array.from(data ?? []),
    }
    const review = reviews[instruction.program] ?? reviewWellKnown
    return review(instruction, knowledge) ?? reviewDescribed(instruction, knowledge)
  })
  return lines.some(line => !line) ? undefined : lines.flatMap(line => line ?? [])
}

function decode(bytes: Uint8Array): CompiledTransactionMessage {
  try {
    return getCompiledTransactionMessageDecoder().decode(bytes)
  } catch {
    throw new StatusError(StatusCodes.INCORRECT_DATA)
  }
}

/** Those from lookup tables only when the device was told what stands there. */
function listAccounts(message: CompiledTransactionMessage, { findLookup }: Knowledge): string[] {
  const tables = message.version === 0 ? (message.addressTableLookups ?? []) : []
  const find = (kind: 'writableIndexes' | 'readonlyIndexes') =>
    tables.flatMap(({ lookupTableAddress: table, [kind]: entries }) =>
      entries.map(entry => findLookup(table, entry) ?? `Entry ${entry} of ${table}`),
    )
  return [...message.staticAccounts, ...find('writableIndexes'), ...find('readonlyIndexes')]
}

const readAmount = (data: Uint8Array, offset: number) => getU64Decoder().read(data, offset)[0]
const format = (amount: bigint, decimals: number, ticker: string) =>
  `${new BigNumber(String(amount)).shiftedBy(-decimals).toFixed()} ${ticker}`
const formatCoins = (amount: bigint) => format(amount, 9, 'SOL')

/** Where the amount stands. */
const tokenPayments = new Map([
  [12, 1],
  [26, 2],
])

function reviewToken({ accounts, data }: Instruction, knowledge: Knowledge): string[] | undefined {
  const [, mint, target] = accounts
  const [kind = 0] = data
  if (kind === 5) return ['Revoke an allowance']
  const offset = kind === 13 ? 1 : tokenPayments.get(kind)
  if (offset === undefined) return undefined
  const amount = readAmount(data, offset)
  const token = knowledge.findToken(mint)
  const figure = token ? format(amount, token.decimals, token.ticker) : `${amount} of ${mint}`
  if (kind === 13) return ['Approve', `Amount: ${figure}`, `Spender: ${target}`]
  const owner = knowledge.findOwner(target)
  return ['Send', `Amount: ${figure}`, owner ? `To: ${owner}` : `To token account: ${target}`]
}

function reviewWellKnown({ program, accounts, data }: Instruction): string[] | undefined {
  const { parsed } = explainInstruction({
    program: program as never,
    accounts: accounts as never,
    data,
  }) as { parsed?: string | { type: string; info: Record<string, unknown> } }
  if (typeof parsed === 'string') return [`Memo: ${parsed}`]
  if (!parsed) return undefined
  const { lamports, destination, voteAccount } = parsed.info
  const to = destination ?? voteAccount
  return [
    program === SYSTEM_PROGRAM_ADDRESS ? parsed.type : `Stake: ${parsed.type}`,
    ...(lamports ? [`Amount: ${formatCoins(BigInt(lamports as number))}`] : []),
    ...(to ? [`To: ${to}`] : []),
  ]
}

/** In the words of the program's descriptor. */
function reviewDescribed(instruction: Instruction, knowledge: Knowledge): string[] | undefined {
  const { accounts, data } = instruction
  const described = knowledge.findInstruction(instruction.program, data)
  const show = (field: InstructionField): string => {
    if (field.type === 'account') {
      const address = accounts[field.account]
      const name = knowledge.findName(address)
      return name ? `${name} (${address})` : String(address)
    }
    const amount = readAmount(data, field.offset)
    if (field.mint === undefined) return formatCoins(amount)
    const mint = accounts[field.mint]
    const token = knowledge.findToken(mint)
    return token ? format(amount, token.decimals, token.ticker) : `${amount} of ${mint}`
  }
  return (
    described && [
      described.title,
      ...described.fields.map(field => `${field.label}: ${show(field)}`),
    ]
  )
}
