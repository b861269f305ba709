import { expect, test } from 'vitest'
import { getMinaDelegate } from '#coins/mina/account.ts'
import type { MinaTransaction } from '#coins/mina/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, owner, producers } from '../mina.ts'
import { addressOfSomebody } from './keys.ts'

const [harbour = '', north = ''] = producers.map(({ validatorAddress }) => validatorAddress)
const mina = (amount: number) => new BigNumber(amount).shiftedBy(9)

async function open(index = 0) {
  holdClock()
  const wallet = await openTestWallet('mina')
  return followAccount<MinaTransaction>(wallet, (await wallet.scan())[index])
}

test('a delegation begins, moves and ends, and costs nothing but its fees', async () => {
  const bench = await open()
  const { balance } = bench.account
  expect(getMinaDelegate(bench.account)).toBeUndefined()

  expect((await bench.run({ mode: 'stake', recipient: harbour })).operation.type).toBe('DELEGATE')
  expect(getMinaDelegate(bench.account)).toBe(harbour)
  expect((await bench.run({ mode: 'stake', recipient: north })).operation.type).toBe('REDELEGATE')
  expect(getMinaDelegate(bench.account)).toBe(north)
  expect(bench.account.spendableBalance).toEqual(bench.account.balance)
  expect((await bench.run({ mode: 'unstake', recipient: owner })).operation.type).toBe('UNDELEGATE')
  expect(getMinaDelegate(bench.account)).toBeUndefined()
  expect((await bench.run({ mode: 'stake', recipient: north })).operation.type).toBe('DELEGATE')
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

test('an account that nobody has paid yet has too little for anything', async () => {
  const bench = await open(1)
  const payment = { recipient: friend, amount: mina(2) }
  expect(await bench.findErrors(payment)).toEqual({ amount: 'NotEnoughGas' })
  const { errors } = await bench.prepare({ mode: 'stake', recipient: harbour })
  expect(errors).toMatchObject({ amount: { name: 'NotEnoughGas', coin: 'MINA' } })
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

  await bench.wait()
  await bench.run({ recipient: friend, useAllAmount: true })
  expect(bench.account.balance.toFixed()).toBe('0')
  await bench.sandbox.stop()
})
