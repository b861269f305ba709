import { afterAll, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { loadFamilies } from './load-families.ts'
import { openTestWallet } from './test-wallet.ts'
import { followAccount, holdClock } from './test-account.ts'

const roads = [...(await loadFamilies()).values()].flatMap(({ road }) => road ?? [])
test.each(roads.map(r => [r.currencyId, r] as const))('%s', async (id, road: any) => {
  holdClock()
  const wallet = await openTestWallet(id)
  try {
    const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
    const user = followAccount<any>(wallet, found)
    const amount = new BigNumber(road.amount).shiftedBy(getCryptoCurrencyById(id).units[0].magnitude)
    const part = BigNumber.min(amount, user.account.spendableBalance.div(8)).integerValue()
    const recipient = road.recipient
    const more = { ...road }; delete more.currencyId; delete more.amount; delete more.recipient
    await user.send({ recipient, amount: part })
    try { await user.send({ recipient, amount: part.minus(1000) }) } catch (e) { console.log(id, 'SECOND', String(e).slice(0, 200)) }
    const all = await user.prepare({ recipient, useAllAmount: true })
    if (Object.keys(all.errors).length) { console.log(id, 'errors', Object.values(all.errors).map((e: any) => e.name)); return }
    try {
      const signed = await wallet.sign(user.account, all.transaction)
      await wallet.bridge.broadcast({ account: user.account, signedOperation: signed })
      await user.wait(60_000)
      console.log(id, 'OK left', user.account.balance.toFixed(), 'pending', user.account.pendingOperations.length, user.account.operations.slice(0, 4).map(o => [o.type, o.hasFailed]).join(' '))
    } catch (e) { console.log(id, 'ALL REFUSED', String(e).slice(0, 300)) }
  } finally { await wallet.sandbox.stop() }
}, 60000)
