import { Account as LedgerAccount, MuxedAccount } from '@stellar/stellar-base'
import { expect, onTestFinished, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { aqua, chain, exchange, friend, usdc } from '../stellar.ts'

const xlm = (amount: number) => new BigNumber(amount).shiftedBy(7)
async function openWallet() {
  holdClock()
  const wallet = await openTestWallet('stellar')
  return followAccount(
    wallet,
    (await wallet.scan()).find(({ balance }) => balance.gt(0)),
  )
}

const findToken = ({ subAccounts = [] }: Account, id: string) =>
  subAccounts.find(({ token }) => token.id === id)

test('an asset is accepted, and another one is paid', async () => {
  const { account, settle, sandbox } = await openWallet()
  const trust = { mode: 'changeTrust', assetReference: 'AQUA', assetOwner: aqua.contractAddress }
  const trusting = await settle(trust)
  expect(findToken(trusting, aqua.id)?.balance).toEqual(new BigNumber(0))
  expect(trusting.operations[0]).toMatchObject({ type: 'OPT_IN', extra: { assetCode: 'AQUA' } })
  // One more thing on the ledger, and the fee.
  expect(account.spendableBalance.minus(trusting.spendableBalance)).toEqual(xlm(0.50001))

  const held = findToken(trusting, usdc.id)
  const memo = { memoType: 'MEMO_ID', memoValue: '4711' }
  const payment = { subAccountId: held?.id ?? '', recipient: exchange, amount: xlm(50), ...memo }
  const paid = await settle(payment)
  expect(findToken(paid, usdc.id)?.balance).toEqual(held?.balance.minus(xlm(50)))
  expect(findToken(paid, usdc.id)?.operations[0]).toMatchObject({
    type: 'OUT',
    recipients: [exchange],
    extra: { memo: '4711' },
  })
  expect(paid.operations[0]).toMatchObject({ type: 'FEES', value: new BigNumber(100) })
  const { getBlock } = await getLocalCoinApi('stellar')
  const ledger = await getBlock(
    createCoinApiContext('stellar'),
    paid.operations[0]?.blockHeight ?? 0,
  )
  const asset = { assetReference: 'USDC' }
  expect(ledger.transactions).toMatchObject([
    {
      fees: 100n,
      operations: [
        { address: paid.freshAddress, peer: exchange, asset, amount: -500_000_000n },
        { address: exchange, peer: paid.freshAddress, asset, amount: 500_000_000n },
      ],
    },
  ])
  await sandbox.stop()
})

test('what would fail or be lost is said before', async () => {
  const { account, findErrors, sandbox } = await openWallet()
  const nobody = 'GDYPMQMYW2JTLPWAUAHIDY3E4VHP5SGTFC5SMA45L7ZPOTHWQ2PHEW3E'
  const numbered = (address: string) =>
    new MuxedAccount(new LedgerAccount(address, '0'), '7').accountId()
  const subAccountId = findToken(account, usdc.id)?.id ?? ''
  const amount = xlm(0.5)
  const cases: [Partial<GenericTransaction>, Record<string, string>][] = [
    [{ recipient: exchange }, { transaction: 'StellarMemoRequired' }],
    [{ recipient: numbered(exchange) }, {}],
    [
      { recipient: exchange, memoType: 'MEMO_ID', memoValue: 'seven' },
      { transaction: 'StellarWrongMemoFormat' },
    ],
    [{ recipient: nobody }, { amount: 'NotEnoughBalanceBecauseDestinationNotCreated' }],
    [{ recipient: numbered(nobody) }, { recipient: 'StellarMuxedAccountNotExist' }],
    [{ recipient: nobody, subAccountId }, { recipient: 'StellarAssetNotAccepted' }],
    [{ mode: 'changeTrust' }, { asset: 'StellarAssetRequired' }],
  ]
  for (const [patch, expected] of cases) {
    expect(await findErrors({ amount, ...patch })).toEqual(expected)
  }
  await sandbox.stop()
})

test('an asset is accepted anew only to raise its limit', async () => {
  const { findErrors, sandbox } = await openWallet()
  const trust = { mode: 'changeTrust', assetReference: 'USDC', assetOwner: usdc.contractAddress }
  expect(await findErrors(trust)).toEqual({ asset: 'AlreadyDone' })
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const answer = await fetch(...request)
    const text = (await answer.text()).replaceAll('922337203685.4775807', '1.0000000')
    return new Response(text, { status: answer.status })
  })
  onTestFinished(() => void vi.unstubAllGlobals())
  vi.setSystemTime(Date.now() + 60_000)
  expect(await findErrors(trust)).toEqual({})
  await sandbox.stop()
})

test('everything opens the account of somebody new, and the reserve stays', async () => {
  const { account, settle, sandbox } = await openWallet()
  const rest = await settle({ recipient: friend, useAllAmount: true })
  expect(rest.spendableBalance).toEqual(new BigNumber(0))
  const reserve = 1 + 0.5 * (account.subAccounts?.length ?? 0)
  expect(rest.balance).toEqual(xlm(reserve))
  expect(chain.getAccount(friend)?.coins).toBeGreaterThan(0n)
  await sandbox.stop()
})
