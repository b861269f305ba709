import { hexToBytes } from '@noble/hashes/utils.js'
import { Interface } from 'ethers'
import { expect, test } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { describeCall } from './describe-call.ts'
import { listDeviceFields } from './device-fields.ts'

const contract = new Interface([
  'function approve(address spender, uint256 amount)',
  'function increaseAllowance(address spender, uint256 amount)',
  'function setApprovalForAll(address spender, bool isAllowed)',
  'function transfer(address to, uint256 amount)',
  'function swap(address to, uint256 amount)',
  'function transferAndCall(address to, uint256 amount, bytes data)',
  'function transferFrom(address from, address to, uint256 amount)',
  'function safeTransferFrom(address from, address to, uint256 id)',
  'function safeTransferFrom(address from, address to, uint256 id, bytes data)',
  'function safeTransferFrom(address from, address to, uint256 id, uint256 amount, bytes data)',
])
const party = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const parent = makeTestAccount('0x1')
const token = makeTestTokenAccount(parent)
const account = { ...parent, subAccounts: [token] }
const { contractAddress: recipient, ticker, units } = token.token
const five = BigInt(new BigNumber(5).shiftedBy(units[0].magnitude).toFixed())

test.each([
  ['approve', five, { kind: 'approve', party, amount: `5\u00a0${ticker}` }],
  ['approve', 2n ** 256n - 1n, { kind: 'approve', party, amount: `Unlimited ${ticker}` }],
  ['increaseAllowance', five, { kind: 'approve', party, amount: `5\u00a0${ticker}` }],
  ['setApprovalForAll', 1, { kind: 'approve', party, amount: `Unlimited ${ticker}` }],
  ['transfer', five, { kind: 'transfer', party, amount: `5\u00a0${ticker}` }],
  ['swap', five, { kind: 'other' }],
])('%s(%s) says what it does', async (name, amount, expected) => {
  const data = contract.encodeFunctionData(name, [party, amount])
  expect(await describeCall(account, { recipient, data })).toEqual(expected)
})

const owner = '0x52908400098527886E0F7030069857D2E4169EE7'
const transfer = { kind: 'transfer', party, amount: `5\u00a0${ticker}` }
test.each([
  ['transferAndCall', [party, five, '0x12'], transfer],
  ['transferFrom', [owner, party, five], transfer],
  ['safeTransferFrom(address,address,uint256)', [owner, party, five], transfer],
  ['safeTransferFrom(address,address,uint256,bytes)', [owner, party, five, '0x'], transfer],
  [
    'safeTransferFrom(address,address,uint256,uint256,bytes)',
    [owner, party, five, 1, '0x'],
    transfer,
  ],
  ['transferFrom', [party, owner, five], { kind: 'other' }],
])('%s says who gets what its user has', async (name, values, expected) => {
  const data = contract.encodeFunctionData(name, values)
  const own = { ...account, freshAddress: owner }
  expect(await describeCall(own, { recipient, data })).toEqual(expected)
})

test('an allowance is named that another contract keeps for the token', async () => {
  const keeper = new Interface(['function approve(address, address, uint160, uint48)'])
  const data = keeper.encodeFunctionData('approve', [recipient, party, 2n ** 160n - 1n, 1])
  expect(await describeCall(account, { recipient: party, data })).toEqual({
    kind: 'approve',
    party,
    amount: `Unlimited ${ticker}`,
  })
})

test('an allowance is named although the service of tokens does not answer', async () => {
  const ask = () => new Promise<never>(() => {})
  setCryptoAssetsStore({
    findTokenById: ask,
    findTokenByAddressInCurrency: ask,
    getTokensSyncHash: ask,
  })
  const data = contract.encodeFunctionData('approve', [party, 2n ** 256n - 1n])
  expect(await describeCall(parent, { recipient, data }, 0)).toEqual({
    kind: 'approve',
    party,
    amount: 'Unlimited',
  })
})

test('of a swap, the name of its function is known', async () => {
  expect(await describeCall(account, { recipient, data: '0x12AA3CAF' })).toEqual({
    kind: 'other',
    method: 'swap',
  })
})

test('who is called is no recipient to compare', async () => {
  const data = hexToBytes(contract.encodeFunctionData('approve', [party, five]).slice(2))
  const [amount, estimatedFees] = [new BigNumber(0), new BigNumber(7)]
  const status = { amount, estimatedFees, totalSpent: estimatedFees, errors: {}, warnings: {} }
  const fields = await listDeviceFields({ account, transaction: { recipient, data }, status })
  expect(fields.map(({ label }) => label)).toEqual([
    'Contract call',
    'Spender',
    'May spend',
    'Fees',
  ])
})
