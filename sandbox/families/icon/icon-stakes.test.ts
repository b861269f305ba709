import { expect, test, vi } from 'vitest'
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

test('what is staked while the account is read counts once', async () => {
  const { scan, sync, sandbox } = await openTestWallet('icon')
  const [account] = (await scan()) as [Account]
  const { fetch } = globalThis
  const staked = 40n * 10n ** 18n
  let isStaked = false
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const answer = await fetch(url, request)
    const asked = String(request?.body)
    if (asked.includes('getStake')) return Response.json({ result: { stake: String(staked) } })
    if (!asked.includes('icx_getBalance')) return answer
    const { result } = await answer.json()
    const left = BigInt(result) - (isStaked ? staked : 0n)
    isStaked = true
    return Response.json({ result: String(left) })
  })
  const { balance, spendableBalance } = await sync(account)
  vi.unstubAllGlobals()
  expect([balance, spendableBalance]).toEqual([account.balance, account.balance.minus(icx(40))])
  await sandbox.stop()
})

test('who has a slow clock signs by that of the network', async () => {
  const wallet = await openTestWallet('icon')
  const [account] = (await wallet.scan()) as [Account]
  const transaction = await wallet.prepare(account, { recipient: road.recipient, amount: icx(1) })
  const { fetch } = globalThis
  const time_stamp = (Date.now() + 3_600_000) * 1000
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const asked = await new Response(request?.body).text()
    if (!asked.includes('icx_getLastBlock')) return fetch(url, request)
    return Response.json({ result: { height: 9e6, block_hash: '', time_stamp } })
  })
  const { signature } = await wallet.sign(account, transaction)
  vi.unstubAllGlobals()
  const late = Number(JSON.parse(signature).timestamp) - time_stamp
  expect(late >= 0 && late < 1e6).toBe(true)
  await wallet.sandbox.stop()
})
