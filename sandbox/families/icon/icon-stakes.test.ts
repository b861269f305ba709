import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { road, stakes } from '../icon.ts'
import { addressAt } from './icon-app.ts'

const icx = (amount: number) => new BigNumber(amount).shiftedBy(18)

test('staked ICX belong to the account and cannot be sent', async () => {
  stakes.set(addressAt(0), 40n * 10n ** 18n)
  const { scan, bridge, sandbox } = await openTestWallet('icon')
  const [account] = (await scan()) as [Account]
  expect([account.balance, account.spendableBalance]).toEqual([icx(1025), icx(985)])

  const check = async (patch: object) => {
    const changed = bridge.updateTransaction(bridge.createTransaction(account), patch)
    const transaction = await bridge.prepareTransaction(account, changed)
    return bridge.getTransactionStatus(account, transaction)
  }
  const { recipient } = road
  const all = await check({ recipient, useAllAmount: true })
  expect(all).toMatchObject({ errors: {}, amount: icx(985).minus(all.estimatedFees) })
  expect(all.warnings.amount).toMatchObject({ name: 'IconStakingFundsWarning' })
  expect(await check({ recipient, amount: icx(900) })).toMatchObject({ errors: {}, warnings: {} })
  const { errors } = await check({ recipient, amount: icx(1000) })
  expect(errors.amount).toMatchObject({ name: 'NotEnoughBalance' })
  stakes.clear()
  await sandbox.stop()
})
