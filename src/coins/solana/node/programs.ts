import {
  type Address,
  address,
  createAddressWithSeed,
  isAddress,
  isOffCurveAddress,
} from '@solana/kit'
import { findAssociatedTokenPda } from '@solana-program/token'
import {
  STAKE_PROGRAM_ADDRESS,
  TOKEN_2022_PROGRAM_ADDRESS,
  TOKEN_PROGRAM_ADDRESS,
} from './program-ids.ts'

/** As nodes name them, and as the wallet names the kinds of tokens. */
export type TokenProgram = 'spl-token' | 'spl-token-2022'

export const tokenPrograms: TokenProgram[] = ['spl-token', 'spl-token-2022']

export const isTokenProgram = (name: string): name is TokenProgram =>
  tokenPrograms.includes(name as TokenProgram)

export const getTokenProgramId = (program: string): Address =>
  program === 'spl-token-2022' ? TOKEN_2022_PROGRAM_ADDRESS : TOKEN_PROGRAM_ADDRESS

export const isValidSolanaAddress = (text: string): boolean => isAddress(text)

/** Accounts that programs derive, such as those for tokens, have no key: they are off the curve. */
export const isOnCurveAddress = (text: string): boolean =>
  isAddress(text) && !isOffCurveAddress(text)

/** Where a wallet keeps its tokens of one kind, unless it chose another account for them. */
export async function findAssociatedTokenAddress(
  owner: string,
  mint: string,
  program: string,
): Promise<string> {
  const [found] = await findAssociatedTokenPda({
    owner: address(owner),
    mint: address(mint),
    tokenProgram: getTokenProgramId(program),
  })
  return found
}

export const findStakeAddress = (fromAddress: string, seed: string): Promise<string> =>
  createAddressWithSeed({
    baseAddress: address(fromAddress),
    programAddress: STAKE_PROGRAM_ADDRESS,
    seed,
  })
