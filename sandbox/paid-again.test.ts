import { expect, onTestFinished, test, vi } from 'vitest'
import { setPaymentBook } from '#core/bridges/sending.ts'
import type { Account } from '#core/model/account.ts'
import { holdClock } from './test-account.ts'
import { openTestWallet } from './test-wallet.ts'

/** One has numbers, the other coins. */
test.each(['ethereum', 'kaspa'])(
  'who pays once more what nobody has answered pays once: %s',
  async currencyId => {
    holdClock()
    const wallet = await openTestWallet(currencyId)
    const accounts = await wallet.scan()
    const find = (isEmpty: boolean) =>
      accounts.find(({ balance }) => balance.isZero() === isEmpty) as Account
    let account = find(false)
    setPaymentBook({
      findAccount: () => account,
      async write(_id, change) {
        account = change(account)
      },
    })
    onTestFinished(async () => {
      setPaymentBook({ findAccount: () => undefined, write: async () => undefined })
      vi.unstubAllGlobals()
      await wallet.sandbox.stop()
    })
    const payment = {
      recipient: find(true).freshAddress,
      amount: account.balance.div(10).integerValue(),
    }
    const sign = async () => {
      vi.setSystemTime(Date.now() + 10_000)
      return wallet.sign(account, await wallet.prepare(account, payment))
    }
    const send = async (signedOperation: Awaited<ReturnType<typeof sign>>) =>
      wallet.bridge.broadcast({ account, signedOperation })
    const { fetch } = globalThis

    for (const arrives of [false, true]) {
      const known = account.operations.length
      const first = await sign()
      vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
        if (arrives) await fetch(...request)
        throw new TypeError('fetch failed')
      })
      await expect(send(first)).rejects.toMatchObject({ name: 'MaybeSent' })
      vi.stubGlobal('fetch', fetch)
      const again = sign().then(send)
      if (arrives) await expect(again).rejects.toMatchObject({ name: 'PreviousTransactionPending' })
      else await again
      for (let minute = 0; minute < 2; minute++) {
        account = await wallet.sync(account)
        await wallet.bridge.settleSending(account.id)
        vi.setSystemTime(Date.now() + 60_000)
      }
      account = await wallet.sync(account)
      expect(account.operations).toHaveLength(known + 1)
    }
  },
)
