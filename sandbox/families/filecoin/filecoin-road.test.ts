import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { chain, dollar, friend, ownerForContracts } from '../filecoin.ts'
import { addressAt } from './filecoin-app.ts'
import { toText } from './forms.ts'

const fil = (amount: number) => new BigNumber(amount).shiftedBy(18)

async function openWallet() {
  holdClock()
  const wallet = await openTestWallet('filecoin')
  return followAccount(
    wallet,
    (await wallet.scan()).find(({ balance }) => balance.gt(0)),
  )
}

test('a token is paid to an Ethereum address, and so are coins', async () => {
  const { account, findErrors, settle, sandbox } = await openWallet()
  const held = account.subAccounts?.[0]
  expect(held).toMatchObject({ token: { id: dollar.id }, balance: fil(250) })
  const payment = { subAccountId: held?.id ?? '', recipient: friend }
  expect(await findErrors({ ...payment, amount: fil(251) })).toEqual({
    amount: 'NotEnoughBalance',
  })
  // Whoever has the token already costs less gas, which would not do for somebody new.
  await findErrors({ ...payment, recipient: ownerForContracts, amount: fil(20) })
  const paid = await settle({ ...payment, amount: fil(20) })
  expect(paid.subAccounts?.[0]).toMatchObject({ balance: fil(230) })
  expect(paid.subAccounts?.[0]?.operations[0]).toMatchObject({ type: 'OUT', value: fil(20) })
  expect(chain.getHolder(toText(friend))?.tokens.get(toText(dollar.contractAddress))).toBe(
    20n * 10n ** 18n,
  )
  // The contract would not know whom to pay.
  expect(await findErrors({ ...payment, recipient: addressAt(1), amount: fil(1) })).toEqual({
    recipient: 'InvalidRecipientForTokenTransfer',
  })
  const emptied = await settle({ ...payment, useAllAmount: true })
  expect(emptied.subAccounts?.[0]?.balance).toEqual(fil(0))

  await settle({ recipient: friend, amount: fil(3) })
  expect(chain.getHolder(toText(friend))?.coins).toBe(3n * 10n ** 18n)
  const all = await settle({ recipient: addressAt(1), useAllAmount: true })
  // What the payment cost less than it allowed comes back.
  expect(all.balance.lt(fil(0.000001))).toBe(true)
  await sandbox.stop()
})
