import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { deserializeTransaction, serializeTransaction } from './app-transaction.ts'
import { Mock, randomHex } from './mock.ts'

const base = { amount: '100000000000000000000000', recipient: 'someone' }

test.each([
  { family: 'bitcoin', ...base },
  { family: 'bitcoin', ...base, feePerByte: '0', opReturnData: '00ff' },
  { family: 'ethereum', ...base, nonce: 1, data: '01ff', gasPrice: '7', gasLimit: '21000' },
  { family: 'algorand', ...base, fees: '1', memo: 'a', mode: 'send', assetId: '5' },
  { ...base, family: 'cosmos', mode: 'send', fees: '1', gas: '2', memo: 'a' },
  { family: 'crypto_org', ...base, fees: '1', mode: 'send' },
  { ...base, family: 'polkadot', mode: 'send', fee: '1', era: '64' },
  { ...base, family: 'polkadot', mode: 'nominate', validators: ['one', 'other'] },
  { ...base, family: 'polkadot', mode: 'bond', rewardDestination: 'Staked' },
  { family: 'ripple', ...base, fee: '10', tag: 0 },
  { ...base, family: 'stellar', fees: '1', memoType: 'MEMO_TEXT', memoValue: 'a' },
  { ...base, family: 'tezos', mode: 'send', fees: '1', gasLimit: '2' },
  { ...base, family: 'tron', mode: 'freeze', resource: 'ENERGY', duration: 3 },
  { family: 'solana', ...base, model: { kind: 'transfer', uiState: { memo: 'a' } } },
  { family: 'ton', ...base, memo: 'a' },
])('$family comes back as the same text', raw => {
  expect(JSON.stringify(serializeTransaction(deserializeTransaction(raw)))).toBe(
    JSON.stringify(raw),
  )
})

test('amounts become numbers and bytes; what is empty is absent', () => {
  expect(deserializeTransaction({ family: 'cosmos', ...base, fees: '' })).toEqual({
    family: 'cosmos',
    amount: new BigNumber(base.amount),
    recipient: 'someone',
  })
  expect(deserializeTransaction({ family: 'ethereum', ...base, data: '01ff' })).toMatchObject({
    data: Uint8Array.of(1, 255),
  })
})

test.each([
  ['1e+21', '1000000000000000000000'],
  ['1.234567890123456789012e+21', '1234567890123456789012'],
])('an amount may be written as %s', (amount, expected) => {
  const transaction = deserializeTransaction({ family: 'ethereum', ...base, amount })
  expect(transaction.amount.toFixed()).toBe(expected)
})

test.each([
  ['-1', '1.5', 'NaN', '1e9', '1e+999999999', '1.2345678901234e+10', ' 1', ''].map(amount => ({
    family: 'bitcoin',
    ...base,
    amount,
  })),
  [
    { family: 'ton', ...base, comment: 'for Bob' },
    { family: 'bitcoin', ...base, recipient: { toString: 'a' } },
    { family: 'ethereum', ...base, data: '0' },
    { family: 'tezos', ...base, mode: ['send'] },
  ],
])('refuses %j', (...raws) => {
  for (const raw of raws) expect(() => deserializeTransaction(raw)).toThrow()
})

test('the stand-in answers once it is connected', async () => {
  const mock = new Mock()
  expect(await mock.signMessage('id', 'hello')).toBe('message signed!')
  await expect(mock.receive('mock-bitcoin')).rejects.toThrow('Taliso Kova API not connected')
  mock.connect()
  expect(await mock.receive('mock-bitcoin')).toMatch(/^bc1q/)
  await expect(mock.getAccount('other')).rejects.toThrow('Account not found')
  expect(randomHex(64)).toMatch(/^0x[0-9a-f]{64}$/)
})
