import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { SolanaAddressOffCurve, SolanaTokenAccountMintMismatch } from '../errors.ts'
import { getAccount, readParsed } from './ask-node.ts'
import {
  findAssociatedTokenAddress,
  isOnCurveAddress,
  isTokenProgram,
  type TokenProgram,
} from './programs.ts'

export type TokenExtension = { extension: string; state?: unknown }

export type MintAccount = {
  program: TokenProgram
  decimals: number
  extensions?: TokenExtension[] | null
}

export type TokenHolding = {
  program: TokenProgram
  mint: string
  owner: string
  /** "frozen" when its issuer has stopped it. */
  state: string
  tokenAmount?: { amount?: string } | null
  extensions?: TokenExtension[] | null
}

/** Kept for a while, since a screen asks at every key. */
export const findMint = createAsyncCache(
  async (context: CoinApiContext, mint: string): Promise<MintAccount | undefined> => {
    const found = readParsed<MintAccount>(await getAccount(context, mint), 'mint')
    return found && isTokenProgram(found.program) ? found : undefined
  },
  ({ currencyId }, mint) => `${currencyId} ${mint}`,
)

export async function findTokenAccount(
  context: CoinApiContext,
  address: string,
): Promise<TokenHolding | undefined> {
  const found = readParsed<TokenHolding>(await getAccount(context, address), 'account')
  return found && isTokenProgram(found.program) ? found : undefined
}

export function findExtension<State>(
  { extensions }: { extensions?: TokenExtension[] | null },
  name: string,
): State | undefined {
  const found = extensions?.find(({ extension }) => extension === name)
  return found && ((found.state ?? {}) as State)
}

/** Whether the user typed a wallet's address or that of its account for the token. */
export type TokenRecipientInputType = 'sol' | 'ata'

export type TokenRecipientDescriptor = {
  walletAddress: string
  tokenAccAddress: string
  shouldCreateAsAssociatedTokenAccount: boolean
  userInputType: TokenRecipientInputType
}

export async function resolveTokenRecipient(
  context: CoinApiContext,
  recipient: string,
  mint: string,
  program: string,
): Promise<TokenRecipientDescriptor> {
  const holding = await findTokenAccount(context, recipient)
  if (holding) {
    if (holding.mint !== mint) throw new SolanaTokenAccountMintMismatch()
    return {
      walletAddress: holding.owner,
      tokenAccAddress: recipient,
      shouldCreateAsAssociatedTokenAccount: false,
      userInputType: 'ata',
    }
  }
  // A token account that this node does not know yet: nobody could spend what an account of it holds.
  if (!isOnCurveAddress(recipient)) throw new SolanaAddressOffCurve()
  const tokenAccAddress = await findAssociatedTokenAddress(recipient, mint, program)
  return {
    walletAddress: recipient,
    tokenAccAddress,
    shouldCreateAsAssociatedTokenAccount: !(await findTokenAccount(context, tokenAccAddress)),
    userInputType: 'sol',
  }
}
