import type { ContextInput } from '#clear-signing/core/context-input.ts'
import {
  ASSOCIATED_TOKEN_PROGRAM_ADDRESS,
  TOKEN_2022_PROGRAM_ADDRESS,
  TOKEN_PROGRAM_ADDRESS,
} from '../../node/program-ids.ts'
import type { MessageInstruction, SolanaMessage } from '../formats/read-message.ts'

/** What the device app needs told to show who gets how much of which token. */
export type TokenPayment = Pick<ContextInput, 'tokenAddress' | 'createATA' | 'mintAddress'>

const tokenPrograms: string[] = [TOKEN_PROGRAM_ADDRESS, TOKEN_2022_PROGRAM_ADDRESS]
/** With the token's decimals, and for tokens that keep a part of each payment. */
const transferStarts = [[12], [26, 1]]
const APPROVE_CHECKED = [13]

/** Nothing for a transaction that neither pays nor lends a token, or that does so with several. */
export function readTokenPayment({ instructions }: SolanaMessage): TokenPayment | undefined {
  const transfers = instructions.filter(one => startsWithOneOf(one, transferStarts))
  const allowances = instructions.filter(one => startsWithOneOf(one, [APPROVE_CHECKED]))
  const [mintAddress, ...others] = new Set(
    [...transfers, ...allowances].map(({ accounts }) => accounts[1]?.address),
  )
  if (!mintAddress || others.length > 0) return undefined

  const [transfer] = transfers
  const destination = transfer?.accounts[2]
  // The device can be told one owner. Whoever may spend a token is no account of it.
  if (!destination?.address || transfers.length > 1) return { mintAddress }

  const opening = instructions.find(
    ({ programId, accounts }) =>
      programId === ASSOCIATED_TOKEN_PROGRAM_ADDRESS &&
      accounts[1]?.address === destination.address,
  )
  const owner = opening?.accounts[2]?.address
  // Nobody can look up an account that does not exist yet.
  return owner
    ? { mintAddress, createATA: { address: owner, mintAddress } }
    : { mintAddress, tokenAddress: destination.address }
}

function startsWithOneOf({ programId, data }: MessageInstruction, starts: number[][]): boolean {
  return (
    tokenPrograms.includes(programId) &&
    starts.some(start => start.every((byte, index) => data[index] === byte))
  )
}
