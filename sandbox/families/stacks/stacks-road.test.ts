import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { firstValueFrom, from } from 'rxjs'
import { expect, test } from 'vitest'
import { stacksSigner } from '#coins/stacks/signer.ts'
import { buildCoinTransfer } from '#coins/stacks/transaction/encode-transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { withDevice } from '#device/older-transport/with-device.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { bank, chain, dollar, friend, pool } from '../stacks.ts'

const stx = (amount: number) => new BigNumber(amount).shiftedBy(6)

async function openWallet() {
  const wallet = await openTestWallet('stacks')
  const account = (await wallet.scan()).find(({ balance }) => balance.gt(0)) as Account
  const prepare = (latest: Account, patch: Partial<GenericTransaction>) =>
    wallet.bridge.prepareTransaction(
      latest,
      wallet.bridge.updateTransaction(wallet.bridge.createTransaction(latest), patch),
    )
  const findErrors = async (latest: Account, patch: Partial<GenericTransaction>) => {
    const prepared = await prepare(latest, patch)
    const { errors } = await wallet.bridge.getTransactionStatus(latest, prepared)
    return Object.fromEntries(Object.entries(errors).map(([field, { name }]) => [field, name]))
  }
  const send = async (latest: Account, patch: Partial<GenericTransaction>) => {
    const prepared = await prepare(latest, patch)
    const { errors } = await wallet.bridge.getTransactionStatus(latest, prepared)
    expect(errors).toEqual({})
    const signedOperation = await wallet.sign(latest, prepared)
    const { type } = await wallet.bridge.broadcast({ account: latest, signedOperation })
    chain.close()
    const synced = await wallet.restore(await wallet.sync(latest))
    expect(sumOperations(synced)).toEqual(synced.balance)
    expect(synced.operations[0]).toMatchObject({ type, hasFailed: false })
    return synced
  }
  return { ...wallet, account, findErrors, send }
}

test('a token is paid, with a memo, and the fee comes from the coins', async () => {
  const { account, send, sandbox } = await openWallet()
  const held = account.subAccounts?.[0]
  expect(held).toMatchObject({ token: { id: dollar.id }, balance: stx(320) })
  expect(held?.operations[0]).toMatchObject({ type: 'IN', extra: { memo: 'Welcome' } })
  const payment = { subAccountId: held?.id ?? '', recipient: friend, memo: 'Rent' }
  const paid = await send(account, { ...payment, amount: stx(20) })
  expect(paid.subAccounts?.[0]?.operations[0]).toMatchObject({
    type: 'OUT',
    value: stx(20),
    recipients: [friend],
    extra: { memo: 'Rent' },
  })
  const emptied = await send(paid, { ...payment, useAllAmount: true })
  expect(emptied.subAccounts?.[0]?.balance).toEqual(stx(0))
  await sandbox.stop()
})

test('coins are staked for some cycles, for more of them, and taken back', async () => {
  const { account, findErrors, send, sync, sandbox } = await openWallet()
  const stake = { mode: 'delegate', valAddress: pool, familySpecificData: { numCycles: 3 } }
  const more = { mode: 'extend', familySpecificData: { numCycles: 2 } }
  await expect(findErrors(account, more)).rejects.toMatchObject({ name: 'StacksNotStaked' })

  const staked = await send(account, { ...stake, amount: stx(1000) })
  expect(staked.balance.minus(staked.spendableBalance)).toEqual(stx(1000))
  expect(staked.stakingPositions).toMatchObject([
    { delegate: pool, state: 'active', details: { numCycles: 3 } },
  ])
  expect(staked.operations[0]?.extra).toMatchObject({
    validatorAddress: pool,
    stakedAmount: '1000000000',
  })
  const twice = { ...stake, amount: stx(1) }
  expect(await findErrors(staked, twice)).toEqual({ transaction: 'StacksAlreadyStaked' })
  const tooLong = { mode: 'extend', familySpecificData: { numCycles: 94 } }
  expect(await findErrors(staked, tooLong)).toEqual({ data: 'StacksInvalidNumCycles' })

  const extended = await send(staked, more)
  expect(extended.stakingPositions).toMatchObject([{ details: { numCycles: 5 } }])
  chain.passCycle()
  const left = await send(extended, { mode: 'undelegate' })
  expect(left.stakingPositions).toMatchObject([{ state: 'deactivating', actions: ['extend'] }])
  chain.passCycle()
  const free = await sync(left)
  expect(free.stakingPositions).toEqual([])
  expect(free.spendableBalance).toEqual(free.balance)
  await sandbox.stop()
})

test('what the network would refuse, or take the fee for, is said before', async () => {
  const { account, findErrors, sandbox } = await openWallet()
  const amount = stx(1)
  const ends = [bank.slice(0, -1) + (bank.endsWith('A') ? 'B' : 'A'), bank.replace('SP', 'ST')]
  for (const recipient of ends) {
    expect(await findErrors(account, { recipient, amount })).toEqual({
      recipient: 'InvalidAddress',
    })
  }
  const long = { recipient: bank, amount, memo: 'ä'.repeat(18) }
  expect(await findErrors(account, long)).toEqual({ transaction: 'StacksMemoTooLong' })
  const stake = { mode: 'delegate', amount, valAddress: pool, familySpecificData: { numCycles: 1 } }
  const badPool = { ...stake, valAddress: bank }
  expect(await findErrors(account, badPool)).toEqual({ valAddress: 'StacksInvalidPoolAddress' })
  expect(await findErrors(account, stake)).toEqual({})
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
