import { expect, test } from 'vitest'
import { solanaTransactionIntents as intents } from '#coins/solana/transaction/transaction-intents.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { openMachine } from '../solana.ts'
import { getValidator } from './start-chain.ts'

test('a stake starts, ends, starts again and comes back, each once', async () => {
  holdClock()
  const wallet = await openTestWallet('solana')
  const user = followAccount<SolanaTransaction>(wallet, (await wallet.scan())[0])
  const { setEpoch, getEpoch } = await openMachine()
  const endEpoch = () => {
    setEpoch(getEpoch() + 1)
    return user.wait()
  }
  const validator = await getValidator()
  await user.run(intents.stakeIntent(validator, new BigNumber(10).pow(9)))
  const stake = user.account.stakingResources?.delegations[0]?.positionId ?? ''
  await endEpoch()
  await user.run(intents.undelegateIntent(stake))
  await endEpoch()
  await user.run(intents.delegateIntent(stake, validator))
  expect(user.account.stakingResources?.delegations).toMatchObject([{ status: 'activating' }])
  await user.run(intents.undelegateIntent(stake))
  await endEpoch()
  const [ended] = user.account.stakingResources?.unbondings ?? []
  await user.run(intents.unstakeIntent(stake, ended?.amount ?? new BigNumber(0)))
  await wallet.sandbox.stop()
})
