import { afterEach, expect, test, vi } from 'vitest'
import type { Balance } from '#core/model/coin-api.ts'
import type { SolanaIntent } from '../intent.ts'
import { findAssociatedTokenAddress } from '../node/programs.ts'
import { answerNode, context, parsedAccount, walletAccount } from '../testing/answer-node.ts'
import { validateIntent } from './validate-intent.ts'

const sender = 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL'
const friend = '9WzDXwBbmkg8ZTbNMqUxvQRAyrZzDsGYdLVL9zYtAWWM'
const stranger = 'HAgk14JpMQLgt6rVgv7cBQFJWFto5Dqxi472uT3DKpqk'
const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
const validator = 'CertusDeBmqN8ZawdkxK5kFGMwBXdudvWHYwtNgNhvLu'
/** A stake that somebody else starts and ends, and the account may withdraw. */
const shared = 'Stake11111111111111111111111111111111111111'
const [own, friends] = await Promise.all(
  [sender, friend].map(owner => findAssociatedTokenAddress(owner, mint, 'spl-token')),
)
const held = (owner: string, rest: object = {}) =>
  parsedAccount('spl-token', 'account', { mint, owner, state: 'initialized', ...rest })
const accounts = {
  [friend]: walletAccount,
  [mint]: parsedAccount('spl-token', 'mint', { decimals: 6 }),
  [String(own)]: held(sender),
  [String(friends)]: held(friend),
  [validator]: parsedAccount('vote', 'vote'),
}

const stake = (state: string, details: object = {}) => ({
  uid: state,
  address: state,
  state,
  delegate: validator,
  asset: { type: 'native' },
  amount: 500n,
  actions: [],
  details: { activeAmount: 0n, lockedReserve: 0n, canStake: true, canWithdraw: true, ...details },
})
const balances: Balance[] = [
  { value: 30_000n, locked: 1000n, asset: { type: 'native' } },
  { value: 70n, asset: { type: 'spl-token', assetReference: mint, assetOwner: sender } },
  ...[
    ...['active', 'deactivating', 'inactive'].map(state => stake(state)),
    { ...stake('active', { canStake: false }), address: shared },
  ].map(one => ({ value: 500n, locked: 500n, asset: { type: 'native' }, stake: one })),
]

const coins = { type: 'transfer', recipient: friend, amount: 9000n }
const tokens = {
  type: 'token.transfer',
  recipient: friend,
  amount: 70n,
  asset: { type: 'spl-token', assetReference: mint },
}
const staking = { intentType: 'staking', recipient: validator, amount: 0n } as const
const inMemo = (value: string) => ({ type: 'string', value })

const examine = (change: Partial<SolanaIntent>, fees = 5000n) =>
  validateIntent(
    context,
    {
      intentType: 'transaction',
      type: 'transfer',
      sender,
      recipient: '',
      amount: 0n,
      asset: { type: 'native' },
      ...change,
    },
    balances,
    { customFees: { value: fees } },
  )
const namesOf = (found: Record<string, Error>) =>
  Object.fromEntries(Object.entries(found).map(([field, { name }]) => [field, name]))

afterEach(() => vi.unstubAllGlobals())

test.each<[string, Partial<SolanaIntent>, object, object]>([
  ['a payment', coins, {}, { feeTooHigh: 'FeeTooHigh' }],
  ['no recipient', { ...coins, recipient: '' }, { recipient: 'RecipientRequired' }, {}],
  ['no address', { ...coins, recipient: 'friend' }, { recipient: 'InvalidAddress' }, {}],
  ['too much', { ...coins, amount: 24_001n }, { amount: 'NotEnoughBalance' }, {}],
  [
    'less than a new account must hold',
    { ...coins, recipient: stranger, amount: 999n },
    { amount: 'SolanaRecipientBelowRent' },
    { recipient: 'SolanaRecipientNotFunded' },
  ],
  [
    'a memo of 501 bytes',
    { ...coins, memo: inMemo('€'.repeat(167)) },
    { memo: 'SolanaMemoIsTooLong', transaction: 'SolanaMemoIsTooLong' },
    {},
  ],
  ['a memo of 500 bytes', { ...coins, memo: inMemo('a'.repeat(500)) }, {}, {}],
  [
    'coins for a token account',
    { ...coins, recipient: String(friends) },
    { recipient: 'SolanaAddressIsTokenAccount' },
    { recipientOffCurve: 'SolanaAddressOffCurve' },
  ],
  [
    'coins for a validator',
    { ...coins, recipient: validator },
    { recipient: 'SolanaRecipientUnsupportedAccount' },
    {},
  ],
  ['all tokens', tokens, {}, {}],
  ['more tokens', { ...tokens, amount: 71n }, { amount: 'NotEnoughBalance' }, {}],
  [
    'tokens for a token account',
    { ...tokens, recipient: String(friends) },
    {},
    { recipient: 'SolanaRecipientIsTokenAccount', recipientOffCurve: 'SolanaAddressOffCurve' },
  ],
  [
    'tokens for their own account',
    { ...tokens, recipient: String(own) },
    { recipient: 'SolanaRecipientIsSenderTokenAccount' },
    { recipient: 'SolanaRecipientIsTokenAccount', recipientOffCurve: 'SolanaAddressOffCurve' },
  ],
  [
    'the first tokens of a wallet',
    { ...tokens, recipient: stranger },
    {},
    { recipient: 'SolanaTokenAccountWillBeCreated' },
  ],
  [
    'an account for a token that is there already',
    { ...tokens, type: 'token.createATA' },
    { amount: 'SolanaAddressIsTokenAccount' },
    {},
  ],
  [
    'no validator',
    { ...staking, type: 'stake.createAccount', recipient: friend, amount: 100n },
    { voteAccAddr: 'SolanaInvalidValidator' },
    {},
  ],
  [
    'a stake below the minimum',
    { ...staking, type: 'stake.createAccount', amount: 49n },
    { amount: 'SolanaStakeBelowMinimum' },
    {},
  ],
  [
    'delegating an active stake',
    { ...staking, type: 'stake.delegate', memo: inMemo('active') },
    { stakeAccAddr: 'SolanaStakeAlreadyDelegated' },
    {},
  ],
  [
    'delegating a stake to nobody',
    { ...staking, type: 'stake.delegate', memo: inMemo('inactive'), recipient: '' },
    { recipient: 'RecipientRequired' },
    {},
  ],
  [
    'ending a stake that one may only withdraw',
    { ...staking, type: 'stake.undelegate', recipient: shared },
    { stakeAccAddr: 'SolanaStakeAuthorityMissing' },
    {},
  ],
  [
    'taking back a stake at rest',
    { ...staking, type: 'stake.delegate', memo: inMemo('inactive') },
    {},
    {},
  ],
])('%s', async (_name, intent, errors, warnings) => {
  answerNode(accounts)
  const status = await examine(intent)
  expect(namesOf(status.errors)).toEqual(errors)
  const { feeTooHigh: _tiny, ...others } = namesOf(status.warnings)
  // In this order: many screens show the first one only.
  const expected = 'feeTooHigh' in warnings ? {} : warnings
  expect(Object.entries(others)).toEqual(Object.entries(expected))
})

test('who asks for a part of a stake sees that all of it comes back', async () => {
  answerNode({ ...accounts, [shared]: { lamports: 500 } })
  const part = { ...staking, type: 'stake.withdraw', recipient: shared, amount: 20n }
  const { errors, amount } = await examine(part)
  expect([errors, amount]).toEqual([{}, 500n])
})

test('what a token account asks for or forbids holds', async () => {
  const memoTransfer = {
    extension: 'memoTransfer',
    state: { requireIncomingTransferMemos: true },
  }
  answerNode({ ...accounts, [String(friends)]: held(friend, { extensions: [memoTransfer] }) })
  expect(namesOf((await examine(tokens)).errors)).toEqual({
    memo: 'SolanaRecipientMemoIsRequired',
    transaction: 'SolanaRecipientMemoIsRequired',
  })
  expect((await examine({ ...tokens, memo: inMemo('7') })).errors).toEqual({})
  answerNode({ ...accounts, [String(own)]: held(sender, { state: 'frozen' }) })
  expect(namesOf((await examine(tokens)).errors)).toEqual({ amount: 'SolanaTokenAccountFrozen' })
  const { [String(own)]: _opened, ...others } = accounts
  answerNode(others)
  for (const intent of [tokens, { ...tokens, type: 'token.createATA' }]) {
    const { errors } = await examine(intent, 29_001n)
    expect(errors.gasPrice).toMatchObject({ name: 'SolanaFeeBalanceTooLow', ticker: 'SOL' })
  }
})
