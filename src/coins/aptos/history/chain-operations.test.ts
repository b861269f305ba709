import { expect, test } from 'vitest'
import { transactionsToGenericOperations } from './chain-operations.ts'
import { transactionRecord } from './transaction-record.ts'

const me = `0x${'0'.repeat(63)}7`
const other = `0x${'b'.repeat(64)}`
const usdc = '0x5::usdc::USDC'

/** Coins have their own events by now; older transactions only number them. */
const coin = (
  name: 'CoinDeposit' | 'CoinWithdraw',
  amount: number,
  id: string,
  account = '0x7',
) => ({
  type: `0x1::coin::${name}`,
  guid: { account_address: '0x0', creation_number: '0' },
  data: { account, coin_type: id, amount: String(amount) },
})
const apt = '0x1::aptos_coin::AptosCoin'

const poolEvent = (name: string, amounts: object) => ({
  ...coin('CoinDeposit', 0, apt),
  type: `0x1::delegation_pool::${name}`,
  data: { pool_address: other, delegator_address: '0x7', ...amounts },
})

const record = (changes: object) =>
  transactionRecord.parse({
    hash: '0xh',
    version: '1',
    timestamp: '0',
    sequence_number: '3',
    gas_used: '5',
    gas_unit_price: '100',
    success: true,
    sender: '0x7',
    payload: { type: 'entry_function_payload', function: '0xdead::dex::swap', arguments: [] },
    events: [],
    changes: [],
    block: { block_height: '9', block_hash: '0x9' },
    ...changes,
  })

const byFriend = { sender: other }
const nobody = { account_address: '0x0', creation_number: '0' }
test.each<[string, object, string[]]>([
  [
    'a swap brings coins and costs its fee',
    { events: [coin('CoinWithdraw', 40, usdc), coin('CoinDeposit', 900, apt)] },
    [`OUT 40 ${usdc}`, 'IN 900', 'FEES 0'],
  ],
  ['a call that fails costs its fee', { success: false }, ['FEES 0']],
  [
    'somebody else pays the fee',
    {
      signature: { type: 'fee_payer_signature', fee_payer_address: other },
      events: [coin('CoinWithdraw', 40, apt)],
    },
    ['OUT 40'],
  ],
  ['others move their coins', { ...byFriend, events: [coin('CoinDeposit', 4, apt, other)] }, []],
  [
    'a script has no name, but moves coins',
    { payload: { type: 'script_payload' }, events: [coin('CoinWithdraw', 40, apt)] },
    ['OUT 40'],
  ],
  [
    'an account of several owners sends by one of them',
    {
      ...byFriend,
      payload: { type: 'multisig_payload', multisig_address: '0x7', transaction_payload: null },
      events: [coin('CoinWithdraw', 40, apt)],
    },
    ['OUT 40'],
  ],
  [
    'a pool pays out what is free when more is added',
    {
      events: [
        coin('CoinWithdraw', 1100, apt),
        coin('CoinDeposit', 30, apt),
        poolEvent('WithdrawStake', { amount_withdrawn: '30' }),
        poolEvent('AddStake', { amount_added: '1100' }),
      ],
    },
    ['STAKE 1600'],
  ],
  [
    'storage that was freed makes it cheaper',
    {
      events: [
        coin('CoinWithdraw', 1100, apt),
        poolEvent('AddStake', { amount_added: '1100' }),
        {
          type: '0x1::transaction_fee::FeeStatement',
          guid: nobody,
          data: { total_charge_gas_units: '5', storage_fee_refund_octas: '200' },
        },
      ],
    },
    ['STAKE 1400'],
  ],
  [
    'coins that become assets are no payment, but what follows is one',
    {
      ...byFriend,
      events: [
        { type: '0x1::coin::CoinEventHandleDeletion', guid: nobody, data: {} },
        ...['900', '30'].map(amount => ({
          type: '0x1::fungible_asset::Deposit',
          guid: nobody,
          data: { store: '0x57', amount },
        })),
      ],
      changes: [
        ['0x1::object::ObjectCore', { owner: '0x7' }],
        ['0x1::fungible_asset::FungibleStore', { metadata: { inner: '0xa' } }],
      ].map(([type, data]) => ({
        type: 'write_resource',
        address: '0x57',
        data: { type, data },
      })),
    },
    ['IN 30'],
  ],
  [
    'each event is there in its older form as well',
    {
      events: [
        coin('CoinWithdraw', 1100, apt),
        {
          type: '0x1::coin::WithdrawEvent',
          guid: { account_address: '0x7', creation_number: '3' },
          data: { amount: '1100' },
        },
        poolEvent('AddStake', { amount_added: '1100' }),
        poolEvent('AddStakeEvent', { amount_added: '1100' }),
      ],
      changes: [
        {
          type: 'write_resource',
          address: '0x7',
          data: {
            type: `0x1::coin::CoinStore<${apt}>`,
            data: {
              deposit_events: { guid: { id: { creation_num: '2' } } },
              withdraw_events: { guid: { id: { creation_num: '3' } } },
            },
          },
        },
      ],
    },
    ['STAKE 1600'],
  ],
])('%s', (_name, changes, expected) => {
  const operations = transactionsToGenericOperations(me, [record(changes)])
  const texts = operations.map(({ type, value, asset }) =>
    [type, value, asset.assetReference].filter(part => part !== undefined).join(' '),
  )
  expect(texts).toEqual(expected)
})

test('of a payment to many, an account sees itself only', () => {
  const payload = {
    type: 'entry_function_payload',
    function: '0x1::aptos_account::batch_transfer',
    arguments: [
      [other, '0x7'],
      ['1', '2'],
    ],
  }
  const events = [coin('CoinDeposit', 2, apt)]
  const [received] = transactionsToGenericOperations(me, [record({ ...byFriend, payload, events })])
  expect(received).toMatchObject({ type: 'IN', senders: [other], recipients: [me] })
  expect(received?.details).not.toHaveProperty('sequence')
})
