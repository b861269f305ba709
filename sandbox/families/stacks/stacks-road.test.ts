import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { firstValueFrom, from } from 'rxjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { stacksApi } from '#coins/stacks/coin-api.ts'
import {
  fetchPendingStacksTransactions,
  fetchStacksApiStatus,
} from '#coins/stacks/node/ask-indexer.ts'
import { stacksSigner } from '#coins/stacks/signer.ts'
import { buildCoinTransfer } from '#coins/stacks/transaction/encode-transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setEnv } from '#core/env/env.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { bank, chain, dollar, friend, pool } from '../stacks.ts'
import { addressAt } from './stacks-app.ts'

const stx = (amount: number) => new BigNumber(amount).shiftedBy(6)

async function openWallet() {
  holdClock()
  const wallet = await openTestWallet('stacks')
  return followAccount(
    wallet,
    (await wallet.scan()).find(({ balance }) => balance.gt(0)),
  )
}

test('a token is paid, with a memo, and the fee comes from the coins', async () => {
  const { account, settle, sandbox } = await openWallet()
  const held = account.subAccounts?.[0]
  expect(held).toMatchObject({ token: { id: dollar.id }, balance: stx(320) })
  expect(held?.operations[0]).toMatchObject({ type: 'IN', extra: { memo: 'Welcome' } })
  const payment = { subAccountId: held?.id ?? '', recipient: friend, memo: 'Rent' }
  const paid = await settle({ ...payment, amount: stx(20) })
  expect(paid.subAccounts?.[0]?.operations[0]).toMatchObject({
    type: 'OUT',
    value: stx(20),
    recipients: [friend],
    extra: { memo: 'Rent' },
  })
  const emptied = await settle({ ...payment, useAllAmount: true })
  expect(emptied.subAccounts?.[0]?.balance).toEqual(stx(0))
  await sandbox.stop()
})

test('coins are staked for some cycles, for more of them, and taken back', async () => {
  const user = await openWallet()
  const { findErrors, settle, sync, sandbox } = user
  const stake = { mode: 'delegate', valAddress: pool, familySpecificData: { numCycles: 3 } }
  const more = { mode: 'extend', familySpecificData: { numCycles: 2 } }
  await expect(findErrors(more)).rejects.toMatchObject({ name: 'StacksNotStaked' })

  const staked = await settle({ ...stake, amount: stx(1000) })
  expect(staked.balance.minus(staked.spendableBalance)).toEqual(stx(1000))
  expect(staked.stakingPositions).toMatchObject([
    { delegate: pool, state: 'active', details: { numCycles: 3 } },
  ])
  expect(staked.operations[0]?.extra).toMatchObject({
    validatorAddress: pool,
    stakedAmount: '1000000000',
  })
  const twice = { ...stake, amount: stx(1) }
  expect(await findErrors(twice)).toEqual({ transaction: 'StacksAlreadyStaked' })
  const tooLong = { mode: 'extend', familySpecificData: { numCycles: 94 } }
  expect(await findErrors(tooLong)).toEqual({ data: 'StacksInvalidNumCycles' })

  const { fetch } = globalThis
  onTestFinished(() => void vi.unstubAllGlobals())
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const address = String(request[0])
    if (address.endsWith('/get-earned-staker-rewards')) return new Response(null, { status: 404 })
    const answer = await fetch(...request)
    // From before the stake had its block.
    if (!address.endsWith('/balances/stx')) return answer
    return Response.json({ ...(await answer.json()), locked: '0' })
  })
  const { stakingPositions: [untold] = [], spendableBalance } = await sync(staked)
  expect([untold?.delegate, untold?.details?.amountRewarded]).toEqual([pool, undefined])
  expect(spendableBalance).toEqual(staked.spendableBalance)
  vi.unstubAllGlobals()

  const extended = await settle(more)
  expect(extended.stakingPositions).toMatchObject([{ details: { numCycles: 5 } }])
  chain.passCycle()
  const leave = { mode: 'undelegate' }
  await user.send(leave)
  expect(await findErrors(leave)).toEqual({ amount: 'PreviousTransactionPending' })
  await user.wait()
  const left = user.account
  expect(left.stakingPositions).toMatchObject([{ state: 'deactivating', actions: ['extend'] }])
  chain.passCycle()
  const free = await sync(left)
  expect(free.stakingPositions).toEqual([])
  expect(free.spendableBalance).toEqual(free.balance)
  await sandbox.stop()
})

test('a batch counts once, and its block names everybody whom it paid', async () => {
  const { account, sandbox } = await openWallet()
  expect(sumOperations(account)).toEqual(account.balance)
  const batch = account.operations.find(({ internalOperations }) => internalOperations)
  expect(batch).toMatchObject({ type: 'OUT', value: stx(15).plus(1000) })

  const { transactions } = await stacksApi.getBlock(
    createCoinApiContext('stacks'),
    batch?.blockHeight ?? 0,
  )
  const paid = transactions.find(({ hash }) => hash === batch?.hash)
  const received = paid?.operations.filter(({ amount = 0n }) => amount > 0n)
  expect(received?.map(({ address, amount }) => [address, amount])).toEqual(
    [bank, addressAt(1), account.freshAddress].map(address => [address, 5_000_000n]),
  )
  await sandbox.stop()
})

test('the indexer tells what waits, and how it is', async () => {
  const { account, send, wait, sandbox } = await openWallet()
  const { hash } = await send({ recipient: bank, amount: stx(1) })
  const waiting = await fetchPendingStacksTransactions(account.freshAddress)
  expect(waiting.map(({ tx_id }) => tx_id)).toEqual([hash])
  await wait()
  expect(await fetchPendingStacksTransactions(account.freshAddress)).toEqual([])
  expect(await fetchStacksApiStatus()).toMatchObject({ status: 'ready' })
  await sandbox.stop()
})

test('a developer can keep a fee', async () => {
  const { account, bridge, sandbox } = await openWallet()
  const draft = { ...bridge.createTransaction(account), recipient: bank, fees: new BigNumber(7) }
  const prepare = async () => {
    const transaction = await bridge.prepareTransaction(account, draft)
    return (await bridge.getTransactionStatus(account, transaction)).estimatedFees.toNumber()
  }
  expect(await prepare()).toBeGreaterThan(100)
  setEnv('API_STACKS_SKIP_FEE_ESTIMATE', true)
  onTestFinished(() => void setEnv('API_STACKS_SKIP_FEE_ESTIMATE', false))
  expect(await prepare()).toBe(7)
  await sandbox.stop()
})

test('what the network would refuse, or take the fee for, is said before', async () => {
  const { findErrors, sandbox } = await openWallet()
  const amount = stx(1)
  const ends = [bank.slice(0, -1) + (bank.endsWith('A') ? 'B' : 'A'), bank.replace('SP', 'ST')]
  for (const recipient of ends) {
    expect(await findErrors({ recipient, amount })).toEqual({
      recipient: 'InvalidAddress',
    })
  }
  const long = { recipient: bank, amount, memo: 'ä'.repeat(18) }
  expect(await findErrors(long)).toEqual({ transaction: 'StacksMemoTooLong' })
  const stake = { mode: 'delegate', amount, valAddress: pool, familySpecificData: { numCycles: 1 } }
  const badPool = { ...stake, valAddress: bank }
  expect(await findErrors(badPool)).toEqual({ valAddress: 'StacksInvalidPoolAddress' })
  const noPool = { ...stake, valAddress: '' }
  expect(await findErrors(noPool)).toEqual({ valAddress: 'StacksPoolRequired' })
  expect(await findErrors(stake)).toEqual({})
  await sandbox.stop()
})

test('a message is signed, unless it is a transaction', async () => {
  const { account, sandbox } = await openWallet()
  const sign = (message: string) =>
    firstValueFrom(
      withDevice('')(transport =>
        from(stacksSigner.messageSigner?.signMessage(transport, account, { message }) ?? []),
      ),
    )
  const { rsv } = await sign('Grüß Gott')
  const key = secp256k1.Signature.fromBytes(hexToBytes(`${rsv?.r}${rsv?.s}`), 'compact')
    .addRecoveryBit(rsv?.v ?? 0)
    .recoverPublicKey(sha256(utf8ToBytes('Grüß Gott')))
  expect(bytesToHex(key.toBytes())).toBe(account.xpub)

  const terms = { publicKey: account.xpub ?? '', fee: 300n, nonce: 0n }
  const payment = await buildCoinTransfer({ recipient: friend, amount: 1n }, terms)
  await expect(sign(payment.serialize())).rejects.toMatchObject({
    name: 'StacksMessageIsTransaction',
  })
  await sandbox.stop()
})
