import { StakeHistoryEntry } from 'litesvm'
import { expect, test, vi } from 'vitest'
import { getLatestBlockhash } from '#coins/solana/node/ask-node.ts'
import { listStakeAccounts } from '#coins/solana/staking/stake-accounts.ts'
import { getWithdrawableAmount } from '#coins/solana/staking/stake-records.ts'
import { compileMessage } from '#coins/solana/transaction/combine.ts'
import { buildInstructions } from '#coins/solana/transaction/craft/build-instructions.ts'
import { solanaTransactionIntents as intents } from '#coins/solana/transaction/transaction-intents.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { openMachine, owner } from '../solana.ts'
import { getValidator } from './start-chain.ts'

const SOL = 10n ** 9n
/** Stakes keep noting the rent that was asked for before it fell. */
const RENT_CHANGE = 1_000_000n

test('what a stake gives back while it comes and goes is what the chain lets out', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const wallet = await openTestWallet('solana')
  const [account] = (await wallet.scan()) as [Account]
  const { svm, simulate, setEpoch, getEpoch } = await openMachine()
  const context = createCoinApiContext('solana')

  const run = async (patch: object) => {
    const blank = wallet.bridge.createTransaction(account)
    const draft = wallet.bridge.updateTransaction(blank, patch as Partial<TransactionCommon>)
    const transaction = await wallet.bridge.prepareTransaction(account, draft)
    const signedOperation = await wallet.sign(account, transaction)
    await wallet.bridge.broadcast({ account, signedOperation })
  }
  /** The whole chain's stake in the epoch that ends now. */
  const endEpoch = (effective: bigint, activating: bigint, deactivating: bigint) => {
    const history = svm.getStakeHistory()
    const entry = new StakeHistoryEntry(effective * SOL, activating * SOL, deactivating * SOL)
    history.add(BigInt(getEpoch()), entry)
    svm.setStakeHistory(history)
    setEpoch(getEpoch() + 1)
  }
  const check = async (state: string) => {
    vi.setSystemTime(Date.now() + 1000)
    const [stake] = await listStakeAccounts(context, owner)
    if (!stake) throw new Error('no stake')
    expect(stake.activation.state).toBe(state)
    const amount = getWithdrawableAmount(stake)
    const refusals = await Promise.all(
      [amount, amount + RENT_CHANGE].map(async lamports => {
        const command = {
          kind: 'stake.withdraw',
          authorizedAccAddr: owner,
          stakeAccAddr: stake.address,
          toAccAddr: owner,
          amount: lamports,
        } as const
        const latest = await getLatestBlockhash(context)
        return simulate(compileMessage(owner, buildInstructions(command), latest))
      }),
    )
    expect(refusals).toEqual([null, { InstructionError: [0, 'InsufficientFunds'] }])
    return { amount, active: stake.activation.active }
  }

  await run(intents.stakeIntent(await getValidator(), new BigNumber(String(10n * SOL))))
  vi.setSystemTime(Date.now() + 1000)
  const [{ address = '' } = {}] = await listStakeAccounts(context, owner)
  svm.withSigverify(false)
  await check('activating')
  endEpoch(1000n, 500n, 0n)
  expect(await check('activating')).toEqual({ amount: 0n, active: (18n * SOL) / 10n })
  endEpoch(1090n, 410n, 0n)
  await check('activating')
  svm.withSigverify(true)
  await run(intents.undelegateIntent(address))
  svm.withSigverify(false)
  const { amount } = await check('deactivating')
  endEpoch(1180n, 0n, 600n)
  expect((await check('deactivating')).amount).toBeGreaterThan(amount)
  endEpoch(1000n, 0n, 10n)
  await check('inactive')
  await wallet.sandbox.stop()
})
