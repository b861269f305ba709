import { base64 } from '@scure/base'
import { AccountState, getTokenDecoder } from '@solana-program/token'
import { shareCalls } from '#core/async/async-cache.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import {
  getEpoch,
  getRent,
  getTokenAccountsByOwner,
  type ParsedAccount,
  readParsed,
} from '../node/ask-node.ts'
import { readSolanaConfig } from '../node/clusters.ts'
import {
  findAssociatedTokenAddress,
  getTokenProgramId,
  type TokenProgram,
} from '../node/programs.ts'
import { findExtension, type TokenHolding } from '../node/token-lookups.ts'
import { readCoins } from '../staking/stake-accounts.ts'
import { toSolanaStakeRecord } from '../staking/stake-records.ts'
import { getStakingReserve } from '../staking/staking-reserve.ts'

/** First the coins, then the stakes, which are part of the balance, then the tokens. */
export async function getSolanaBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const { token2022Enabled } = await readSolanaConfig(context)
  const [{ free: value, bound: stakes }, rent, tokens, newerTokens, epoch] = await Promise.all([
    readCoins(context, address),
    getRent(context, 0),
    listAssociatedHoldings(context, address, 'spl-token'),
    token2022Enabled ? listAssociatedHoldings(context, address, 'spl-token-2022') : [],
    getEpoch(context),
  ])
  const reserved = rent + getStakingReserve(stakes.length)
  const isBelow = value < reserved
  return [
    { value, asset: { type: 'native' }, locked: isBelow ? value : reserved },
    ...stakes.map(stake => ({
      value: stake.lamports,
      asset: { type: 'native' },
      locked: stake.lamports,
      stake: toSolanaStakeRecord(stake, address, epoch),
    })),
    ...[...tokens, ...newerTokens].map(holding => toTokenBalance(holding, address)),
  ]
}

type Holding = Omit<TokenHolding, 'program' | 'owner'>
type AssociatedHolding = Holding & { program: TokenProgram; address: string }

/** The owner may have more accounts of one token; the wallet uses the one that everybody finds. */
export const listAssociatedHoldings = shareCalls(
  async (
    context: CoinApiContext,
    owner: string,
    program: TokenProgram,
  ): Promise<AssociatedHolding[]> => {
    const accounts = await getTokenAccountsByOwner(context, owner, getTokenProgramId(program))
    const holdings = accounts.map(async ({ pubkey, account }) => {
      const holding = readHolding(account)
      // Left out, a token that the user has would read 0.
      if (typeof pubkey !== 'string' || !holding?.mint)
        throw new Error('The Solana node does not name a token')
      const isAssociated =
        pubkey === (await findAssociatedTokenAddress(owner, holding.mint, program))
      return isAssociated ? [{ ...holding, program, address: pubkey }] : []
    })
    return (await Promise.all(holdings)).flat()
  },
  ({ currencyId }, owner, program) => [currencyId, owner, program].join(' '),
)

/** Nodes cannot explain the account of a token that is gone itself: its bytes can. */
function readHolding({ data, ...account }: ParsedAccount): Holding | undefined {
  if (!Array.isArray(data)) return readParsed<TokenHolding>({ data, ...account }, 'account')
  const { mint, amount, state } = getTokenDecoder().decode(base64.decode(String(data[0])))
  return {
    mint,
    state: state === AccountState.Frozen ? 'frozen' : 'initialized',
    tokenAmount: { amount: String(amount) },
  }
}

function toTokenBalance(holding: AssociatedHolding, assetOwner: string): Balance {
  const { mint, program, state, tokenAmount } = holding
  const asset = { type: program, assetReference: mint, assetOwner }
  if (!tokenAmount?.amount) return { value: 0n, asset, isUntold: true }
  const value = exactNumber.parse(tokenAmount.amount)
  const transferFee = findExtension<object>(holding, 'transferFeeAmount')
  const transferHook = findExtension<object>(holding, 'transferHookAccount')
  return {
    value,
    asset,
    ...(state === 'frozen' && { locked: value }),
    details: {
      state,
      ...((transferFee || transferHook) && {
        extensions: {
          ...(transferFee !== undefined && { transferFee }),
          ...(transferHook !== undefined && { transferHook }),
        },
      }),
    },
  }
}
