import { expect, test } from 'vitest'
import { toChainOperations } from './chain-operations.ts'
import { listedTransaction } from './records.ts'

const own = 'own'
const pay = (receiver: string, amount: number, rest = {}) => ({
  'payment-transaction': { receiver, amount, ...rest },
})
const transfer = (receiver: string, amount: number, rest = {}) => ({
  'asset-transfer-transaction': { 'asset-id': 7, receiver, amount, ...rest },
})

test.each<[string, object, string[]]>([
  ['a payment', { sender: own, ...pay('a', 30) }, ['OUT 30', 'FEES 0']],
  ['a payment to oneself', { sender: own, ...pay(own, 30) }, ['FEES 0']],
  ['with rewards', { sender: 'a', ...pay(own, 30), 'receiver-rewards': 5 }, ['IN 35']],
  ['a claim', { sender: own, ...pay(own, 0), 'sender-rewards': 5 }, ['REWARD 5', 'FEES 0']],
  [
    'an account that ends',
    { sender: own, ...pay('a', 30, { 'close-remainder-to': 'b', 'close-amount': 12 }) },
    ['OUT 42', 'FEES 0'],
  ],
  ['consent to an asset', { sender: own, ...transfer(own, 0) }, ['OPT_IN 0', 'FEES 0']],
  [
    'an asset that is given up',
    { sender: own, ...transfer('a', 0, { 'close-to': 'a', 'close-amount': 9 }) },
    ['OPT_OUT 0', 'OUT 9 of 7', 'FEES 0'],
  ],
  [
    'an asset that is taken back',
    { sender: 'a', ...transfer('a', 4, { sender: own }) },
    ['OUT 4 of 7'],
  ],
  [
    'a contract that pays in coins and in an asset',
    {
      sender: own,
      'inner-txns': [
        { sender: 'pool', fee: 0, ...pay(own, 8) },
        { sender: 'pool', fee: 0, 'inner-txns': [{ sender: 'pool', fee: 0, ...transfer(own, 3) }] },
      ],
    },
    ['IN 8', 'IN 3 of 7', 'FEES 0'],
  ],
  [
    'a contract that owns the account',
    { sender: 'a', 'inner-txns': [{ sender: own, fee: 2, ...pay('a', 8) }] },
    ['OUT 10'],
  ],
  ['what others do', { sender: 'a', ...pay('b', 30) }, []],
])('%s', (_name, record, expected) => {
  const place = { id: 'id', 'confirmed-round': 7, 'round-time': 1_800_000_000 }
  const listed = listedTransaction.parse({ ...place, sender: '', fee: 1000, ...record })
  const operations = toChainOperations(own, listed)
  const write = ({ type, value, asset: { assetReference } }: (typeof operations)[number]) =>
    `${type} ${value}${assetReference ? ` of ${assetReference}` : ''}`
  expect(operations.map(write)).toEqual(expected)
})
