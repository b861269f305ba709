import { TronWeb, utils } from 'tronweb'
import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { reviewRawTransaction } from './review-raw-transaction.ts'

const usdt = 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t'
const friend = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'
const owner_address = TronWeb.address.toHex('TUEZSdKsoDHQMeZwihtdoBiN46zxhGWYdH')
const units = [{ name: 'Tether USD', code: 'USDT', magnitude: 6 }]
const subAccounts = [{ type: 'TokenAccount', token: { contractAddress: usdt, units } }]
const account = { type: 'Account', subAccounts } as unknown as Account

function review(type: string, value: object, more = {}) {
  const raw_data = {
    contract: [{ type, parameter: { value: { owner_address, ...value } } }],
    ref_block_bytes: 'abcd',
    ref_block_hash: 'ab'.repeat(8),
    expiration: 1_900_000_060_000,
    timestamp: 1_900_000_000_000,
    ...more,
  }
  const transaction = utils.transaction.txPbToRawDataHex(utils.transaction.txJsonToPb({ raw_data }))
  return reviewRawTransaction({ account, transaction })
}

test('the user sees what an app has put together', () => {
  const to_address = TronWeb.address.toHex(friend)
  expect(review('TransferContract', { to_address, amount: 7_000_000 })).toMatchObject({
    kind: 'Transfer',
    payments: [{ recipient: friend, amount: new BigNumber(7_000_000) }],
    warnings: [],
  })

  const parameters = utils.abi.encodeParams(['address', 'uint256'], [friend, 2_500_000]).slice(2)
  const call = { contract_address: TronWeb.address.toHex(usdt), data: `a9059cbb${parameters}` }
  expect(review('TriggerSmartContract', call, { fee_limit: 9_000_000 })).toMatchObject({
    payments: [{ recipient: friend, amount: expect.stringMatching(/^2\.5\sUSDT$/) }],
    details: [['contract', usdt]],
    fee: new BigNumber(9_000_000),
  })

  const allowance = { ...call, data: `095ea7b3${parameters.slice(0, 64)}${'f'.repeat(64)}` }
  expect(review('TriggerSmartContract', allowance)).toMatchObject({
    kind: 'approve',
    payments: [],
    details: [
      ['contract', usdt],
      ['spender', friend],
      ['may spend', 'Unlimited'],
    ],
  })

  const keys = [{ address: to_address, weight: 1 }]
  const permission = { permission_name: 'owner', threshold: 1, keys }
  const actives = [{ ...permission, type: 2, operations: 'ff'.repeat(32) }]
  const change = { owner: { ...permission, type: 0 }, actives }
  expect(review('AccountPermissionUpdateContract', change)).toMatchObject({
    kind: 'AccountPermissionUpdate',
    warnings: [{ name: 'TronKeysChange' }],
  })
})
