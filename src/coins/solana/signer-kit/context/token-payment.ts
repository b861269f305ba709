import type { ContextInput } from '#clear-signing/core/context-input.ts'
import {
  ASSOCIATED_TOKEN_PROGRAM_ADDRESS,
  TOKEN_2022_PROGRAM_ADDRESS,
  TOKEN_PROGRAM_ADDRESS,
} from '../../network/program-ids.ts'
import type { MessageInstruction, SolanaMessage } from '../formats/read-message.ts'

/** What the device app needs told to show who gets how much of which token. */
export type TokenPayment = Pick<ContextInput, 'tokenAddress' | 'createATA' | 'mintAddress'>

const tokenPrograms: string[] = [TOKEN_PROGRAM_ADDRESS, TOKEN_2022_PROGRAM_ADDRESS]
/** With the token's decimals, and for tokens that keep a part of each payment. */
const TRANSFER_CHECKED = [12]
const TRANSFER_CHECKED_WITH_FEE = [26, 1]

/** Nothing for a transaction that pays no token, or several. */
export function readTokenPayment({ instructions }: SolanaMessage): TokenPayment | undefined {
  const [transfer, ...others] = instructions.filter(isTransfer)
  if (!transfer || others.length > 0) return undefined
  const [, mint, destination] = transfer.accounts
  const mintAddress = mint?.address
  if (!mintAddress || !destination?.address) return undefined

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

function isTransfer({ programId, data }: MessageInstruction): boolean {
  return (
    tokenPrograms.includes(programId) &&
    [TRANSFER_CHECKED, TRANSFER_CHECKED_WITH_FEE].some(start =>
      start.every((byte, index) => data[index] === byte),
    )
  )
}
