import { expect, test, vi } from 'vitest'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { waitBesideRepetition } from '#sandbox/test-account.ts'
import { openTestWallet, sumOperations } from '#sandbox/test-wallet.ts'
import { evmCoinApi } from '../coin-api.ts'
import { readEvmConfig } from '../config.ts'
import { decodeStakingOperation } from './reads/staking-reads.ts'

const COIN = new BigNumber(10).pow(18)

test('coins are staked, earn, are taken back and paid out', async () => {
  // The chain also confirms what has waited for a while. Here it waits for the test.
  vi.setSystemTime(Date.now())
  const wallet = await openTestWallet('monad')
  const chain = await findChain('monad')
  const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  if (!found) throw new Error('The sandbox gives the device no money')
  let account: Account = found
  const { bridge } = wallet
  const context = createCoinApiContext('monad')

  const validators = await evmCoinApi.getValidators(context)
  expect(validators).toMatchObject({ next: '10', items: { length: 10 } })
  const [, , validator] = validators.items
  expect(validator).toMatchObject({
    id: '3',
    name: 'Validator 3',
    commissionRate: '0.03',
    // The third point of the curve, as every library has it.
    address: '0x6813Eb9362372EEF6200f3b1dbC3f819671cBA69',
  })

  const check = async (patch: object) => {
    const recipient = account.freshAddress
    const stake = { recipient, valAddress: validator?.address, valId: validator?.id, ...patch }
    const blank = bridge.updateTransaction(bridge.createTransaction(account), stake)
    const transaction = await bridge.prepareTransaction(account, blank)
    const { errors } = await bridge.getTransactionStatus(account, transaction)
    return { transaction, errors }
  }
  const act = async (patch: object) => {
    const { transaction, errors } = await check(patch)
    expect(errors).toEqual({})
    const signedOperation = await wallet.sign(account, transaction)
    const operation = await bridge.broadcast({ account, signedOperation })
    account = addPendingOperation(account, operation)
    await waitBesideRepetition(
      () => check(patch),
      async () => {
        await chain.mine()
        account = await wallet.sync(account)
      },
    )
    expect(account.pendingOperations).toEqual([])
    expect(sumOperations(account)).toEqual(account.balance)
    return account.operations.find(({ hash }) => hash === operation.hash)
  }
  const pass = async (epochs: number) => {
    for (let block = 0; block < epochs * 10; block++) await chain.mine()
    account = await wallet.sync(account)
  }

  const delegated = await act({ mode: 'delegate', amount: COIN })
  expect(delegated).toMatchObject({ type: 'DELEGATE', extra: { stakedAmount: COIN.toFixed() } })
  expect(account.stakingResources).toMatchObject({
    delegations: [{ status: 'activating', validatorId: '3', amount: COIN }],
  })
  await pass(2)
  const rewards = COIN.div(1000)
  expect(account.stakingResources?.delegations).toMatchObject([
    { status: 'bonded', amount: COIN, pendingRewards: rewards },
  ])

  const claimed = await act({ mode: 'claimReward', amount: new BigNumber(0) })
  expect(claimed).toMatchObject({ type: 'REWARD', value: rewards })
  await pass(1)
  const compounded = await act({ mode: 'compoundReward', amount: new BigNumber(0) })
  expect(compounded).toMatchObject({ type: 'REWARD', value: rewards })
  const undelegated = await act({ mode: 'undelegate', amount: COIN })
  expect(undelegated).toMatchObject({ type: 'UNDELEGATE' })
  const config = await readEvmConfig(context)
  const decoded = await decodeStakingOperation(
    config,
    undelegated as never,
    'undelegate',
    context.logger,
  )
  expect(decoded).toEqual({ validatorAddress: validator?.address, amount: BigInt(COIN.toFixed()) })

  expect(account.stakingResources?.unbondings).toMatchObject([
    { status: 'deactivating', withdrawId: 0, amount: COIN },
  ])
  await pass(1)
  expect(account.stakingResources?.unbondings).toMatchObject([{ status: 'deactivating' }])
  await pass(1)
  expect(account.stakingResources?.unbondings).toMatchObject([{ status: 'withdrawable' }])

  await act({ mode: 'withdraw', amount: COIN, withdrawId: '0' })
  expect(account.stakingResources?.unbondings).toEqual([])
  expect(sumOperations(account)).toEqual(account.balance)
  await wallet.sandbox.stop()
})
