import { expect, test } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { solanaAppAdapter } from './app-transaction.ts'
import { createSolanaBridgeHooks } from './bridge-hooks.ts'

const account = makeTestAccount('address')
const tokenAccount = makeTestTokenAccount(account)
const amount = new BigNumber(5)

const adapt = (kind: string, uiState: object, sender: typeof account | typeof tokenAccount) =>
  solanaAppAdapter.getWalletAPITransactionSignFlowInfos({
    walletApiTransaction: { amount, recipient: 'r', family: 'solana', model: { kind, uiState } },
    account: sender,
  }).kovaTx

test.each([
  ['transfer', { memo: 'hi' }, { mode: 'send', memoType: 'TEXT', memoValue: 'hi' }],
  [
    'stake.createAccount',
    { delegate: { voteAccAddress: 'v' } },
    {
      mode: 'stake',
      recipient: 'v',
      familySpecificData: { stakeAccountSeed: expect.stringMatching(/^stake:[0-9a-f]{26}$/) },
    },
  ],
  [
    'stake.delegate',
    { stakeAccAddr: 's', voteAccAddr: 'v' },
    { mode: 'delegate', recipient: 'v', memoType: 'STAKE_ACCOUNT', memoValue: 's' },
  ],
  ['stake.withdraw', { stakeAccAddr: 's' }, { mode: 'unstake', recipient: 's', amount }],
  ['token.revoke', { subAccountId: 't' }, { mode: 'revoke', subAccountId: 't' }],
])('an app asks for %s', (kind, uiState, expected) => {
  const transaction = adapt(kind, uiState, account)
  expect(transaction).toMatchObject({ family: 'solana', ...expected })
  expect(transaction).not.toHaveProperty('model')
})

test('tokens leave the account that the app chose, and unknown wishes are refused', () => {
  expect(adapt('transfer', {}, tokenAccount)).toMatchObject({ subAccountId: tokenAccount.id })
  const opened = adapt('token.createATA', { tokenId: 'solana/spl/a' }, tokenAccount)
  expect(opened.subAccountId).toBe(`${account.id}+solana%2Fspl%2Fa`)
  const { computeIntentType } = createSolanaBridgeHooks(account.currency)
  const stake = { ...adapt('stake.createAccount', {}, account), subAccountId: tokenAccount.id }
  expect(() => computeIntentType?.(stake)).toThrow('Tokens cannot be staked')
  expect(() => adapt('burn', {}, account)).toThrow(
    'Unsupported Solana wallet API transaction: burn',
  )
})
