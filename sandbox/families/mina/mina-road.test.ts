import { afterEach, expect, test, vi } from 'vitest'
import { getMinaDelegate } from '#coins/mina/account.ts'
import type { MinaTransaction } from '#coins/mina/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chain, friend, owner, producers } from '../mina.ts'
import { addressOfSomebody } from './keys.ts'

afterEach(() => {
  vi.useRealTimers()
})

const [harbour = '', north = ''] = producers.map(({ validatorAddress }) => validatorAddress)
const mina = (amount: number) => new BigNumber(amount).shiftedBy(9)

async function open() {
  const latest = Number(chain.getBlock()?.time)
  vi.useFakeTimers({ toFake: ['Date'], now: latest + 60_000 })
  const wallet = await openTestWallet('mina')
  const bench = {
    ...wallet,
    account: (await wallet.scan())[0] as Account,

    async prepare(patch: Partial<MinaTransaction>) {
      const blank = wallet.bridge.createTransaction(bench.account)
      const draft = wallet.bridge.updateTransaction(blank, patch)
      const transaction = await wallet.bridge.prepareTransaction(bench.account, draft)
      const status = await wallet.bridge.getTransactionStatus(bench.account, transaction)
      return { transaction, ...status }
    },
    /** Signs, sends and syncs. */
    async run(patch: Partial<MinaTransaction>) {
      const { transaction, errors } = await bench.prepare(patch)
      expect(errors).toEqual({})
      const signedOperation = await wallet.sign(bench.account, transaction)
      const sent = await wallet.bridge.broadcast({ account: bench.account, signedOperation })
      vi.setSystemTime(Date.now() + 20_000)
      bench.account = await wallet.restore(await wallet.sync(bench.account))
      expect(sumOperations(bench.account)).toEqual(bench.account.balance)
      const found = bench.account.operations.find(({ hash }) => hash === sent.hash)
      expect(found).toMatchObject({ type: sent.type, value: sent.value })
      return sent.type
    },
  }
  return bench
}

test('a delegation begins, moves and ends, and costs nothing but its fees', async () => {
  const bench = await open()
  const { balance } = bench.account
  expect(getMinaDelegate(bench.account)).toBeUndefined()

  expect(await bench.run({ mode: 'stake', recipient: harbour })).toBe('DELEGATE')
  expect(getMinaDelegate(bench.account)).toBe(harbour)
  expect(await bench.run({ mode: 'stake', recipient: north })).toBe('REDELEGATE')
  expect(getMinaDelegate(bench.account)).toBe(north)
  expect(bench.account.spendableBalance).toEqual(bench.account.balance)
  expect(await bench.run({ mode: 'unstake', recipient: owner })).toBe('UNDELEGATE')
  expect(getMinaDelegate(bench.account)).toBeUndefined()
  expect(await bench.run({ mode: 'stake', recipient: north })).toBe('DELEGATE')
  expect(balance.minus(bench.account.balance)).toEqual(mina(0.04))
  await bench.sandbox.stop()
})

test('what cannot be sent is refused before the device is asked', async () => {
  const bench = await open()
  const stranger = addressOfSomebody('stranger')
  const small = await bench.prepare({ recipient: stranger, amount: mina(0.5) })
  expect(small.errors.amount).toMatchObject({ name: 'MinaAmountBelowAccountCreationFee' })
  expect(small.warnings.recipient).toMatchObject({ name: 'MinaAccountCreationFeeWarning' })
  // As many letters as there may be, and twice as many bytes.
  const long = await bench.prepare({ recipient: harbour, amount: mina(1), memo: 'é'.repeat(17) })
  expect(long.errors.transaction?.name).toBe('MinaMemoTooLong')
  for (const mode of ['send', 'stake'] as const) {
    const own = await bench.prepare({ mode, recipient: owner, amount: mina(1) })
    expect(own.errors.recipient?.name).toBe('InvalidAddressBecauseDestinationIsAlsoSource')
  }
  await bench.sandbox.stop()
})

test('everything can be sent, and what the node refuses is not taken for "perhaps sent"', async () => {
  const bench = await open()
  const { transaction } = await bench.prepare({ recipient: friend, amount: mina(800) })
  const [first, second] = [
    await bench.sign(bench.account, transaction),
    await bench.sign(bench.account, { ...transaction, amount: mina(801) }),
  ]
  await bench.bridge.broadcast({ account: bench.account, signedOperation: first })
  const refused = bench.bridge.broadcast({ account: bench.account, signedOperation: second })
  await expect(refused).rejects.toMatchObject({ name: 'Error', message: 'Invalid nonce' })

  vi.setSystemTime(Date.now() + 20_000)
  bench.account = await bench.sync(bench.account)
  await bench.run({ recipient: friend, useAllAmount: true })
  expect(bench.account.balance.toFixed()).toBe('0')
  await bench.sandbox.stop()
})
