import { address, getBase64Decoder } from '@solana/kit'
import { AccountState, getTokenEncoder } from '@solana-program/token'
import { afterEach, expect, test, vi } from 'vitest'
import { findAssociatedTokenAddress } from '../node/programs.ts'
import { answerNode, context, parsedAccount } from '../testing/answer-node.ts'
import { getSolanaBalances } from './balances.ts'

const owner = 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL'
const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
const goneMint = 'DezXAZ8z7PnrnRJjz3wXBoRgixCa6xjnB7YaB1pPB263'

afterEach(() => vi.unstubAllGlobals())

test('a token that is gone itself stops no account, and its balance is known', async () => {
  const bytes = getTokenEncoder().encode({
    mint: address(goneMint),
    owner: address(owner),
    amount: 2n ** 60n + 1n,
    delegate: null,
    state: AccountState.Frozen,
    isNative: null,
    delegatedAmount: 0n,
    closeAuthority: null,
  })
  const [held, gone] = await Promise.all(
    [mint, goneMint].map(token => findAssociatedTokenAddress(owner, token, 'spl-token')),
  )
  const info = { mint, state: 'initialized', tokenAmount: { amount: '7' }, extensions: null }
  answerNode(
    {},
    {
      getTokenAccountsByOwner: () => ({
        value: [
          { pubkey: held, account: parsedAccount('spl-token', 'account', info) },
          { pubkey: gone, account: { data: [getBase64Decoder().decode(bytes), 'base64'] } },
        ],
      }),
      getProgramAccounts: () => [],
    },
  )
  const [, ...tokens] = await getSolanaBalances(context, owner)
  expect(tokens.map(({ value, locked }) => [value, locked])).toEqual([
    [7n, undefined],
    [2n ** 60n + 1n, 2n ** 60n + 1n],
  ])
})

test('a stake that the node does not describe is no stake of nothing', async () => {
  const account = { data: ['AgAAAA==', 'base64'], lamports: 5 }
  answerNode(
    {},
    {
      getTokenAccountsByOwner: () => ({ value: [] }),
      getProgramAccounts: () => [{ pubkey: mint, account }],
    },
  )
  await expect(getSolanaBalances(context, owner)).rejects.toThrow('what the stake')
})
