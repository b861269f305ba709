import { expect, test } from 'vitest'
import type { TransactionRecord } from '../node/search-transactions.ts'
import { toChainOperations } from './chain-operations.ts'

// Of the well-known phrase "abandon … about".
const key = 'Ak9OKtmcNNYLm6YoPJQxqEGK+GcyEpYfl6d7Y3f80Fti'
const own = 'cosmos19rl4cm2hmr8afy4kldpxz3fka4jguq0auqdal4'
const other = 'cosmos1sjllsnramtg3ewxqwwrwjxfgc4n4ef9u0tvx7u'

const record = (message: object): TransactionRecord => ({
  txhash: 'AB',
  height: 7,
  timestamp: new Date(0),
  logs: [],
  events: [],
  tx: {
    body: { messages: [{ '@type': '', ...message }] },
    auth_info: {
      signer_infos: [
        { sequence: '5', public_key: { '@type': '/cosmos.crypto.secp256k1.PubKey', key } },
      ],
      fee: { amount: [{ denom: 'uatom', amount: '900' }] },
    },
  },
})

test.each([
  ['a vote', { '@type': '/cosmos.gov.v1.MsgVote', proposal_id: '7', voter: own }],
  [
    'a right given away',
    { '@type': '/cosmos.authz.v1beta1.MsgGrant', granter: own, grantee: other },
  ],
])('%s costs its signer the fee, and nobody else', (_name, message) => {
  const [fee, ...rest] = toChainOperations(record(message), own, 'cosmos')
  expect(fee).toMatchObject({ type: 'FEES', tx: { fees: 900n, feesPayer: own } })
  expect(fee?.details).toMatchObject({ sequence: '5' })
  expect(rest).toEqual([])
  expect(toChainOperations(record(message), other, 'cosmos')).toEqual([])
})

const toEvent = (type: string, attributes: Record<string, string>) => ({
  type,
  attributes: Object.entries(attributes).map(([key, value]) => ({ key, value })),
})
const pay = (sender: string, recipient: string) =>
  toEvent('transfer', { recipient, sender, amount: '70uatom' })
test.each([
  [
    pay(own, 'escrow'),
    'ibc_transfer',
    { sender: own, receiver: 'osmo1' },
    { recipients: ['osmo1'] },
  ],
  [
    pay('escrow', own),
    'fungible_token_packet',
    { module: 'transfer', sender: 'osmo1', receiver: own },
    { senders: ['osmo1'] },
  ],
])(
  'a payment between two chains names who is at the other end',
  (movement, type, ends, expected) => {
    const between = { ...record({}), logs: [{ events: [movement, toEvent(type, ends)] }] }
    expect(toChainOperations(between, own, 'cosmos')[0]).toMatchObject(expected)
  },
)

const stake = {
  '@type': '/cosmos.staking.v1beta1.MsgDelegate',
  delegator_address: own,
  validator_address: 'cosmosvaloper1',
  amount: { denom: 'uatom', amount: '500' },
}

test.each([
  ['a payment', {}, pay(own, other), [['OUT', 70n]]],
  ['an income', {}, pay(other, own), [['IN', 70n]]],
  ['a stake', stake, toEvent('delegate', { amount: '500uatom' }), [['DELEGATE', 0n]]],
])('%s is the same in the oldest blocks, which tell of less', (_name, message, event, expected) => {
  const old = { ...record(message), logs: [{ events: [event] }] }
  const found = toChainOperations(old, own, 'cosmos').filter(({ type }) => type !== 'FEES')
  expect(found.map(({ type, value }) => [type, value])).toEqual(expected)
})
