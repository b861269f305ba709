import { afterEach, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account } from '#core/model/account.ts'
import { validators } from './families/aleo.ts'
import { pools as aptosPools } from './families/aptos.ts'
import { validatorsOf } from './families/cosmos.ts'
import { providers } from './families/multiversx.ts'
import { pools as nearPools } from './families/near.ts'
import { followAccount, holdClock } from './test-account.ts'
import { openTestWallet } from './test-wallet.ts'

type Step = { mode: string; coins?: number; [field: string]: unknown }

const bond = { mode: 'bond_public', recipient: validators[0]?.address }
const stake = { mode: 'stake', recipient: aptosPools[0]?.address }

/** The last step can be taken again and again. */
const roads: [currencyId: string, ...steps: Step[]][] = [
  ['aleo', { ...bond, coins: 10_000 }, { ...bond, coins: 10 }],
  ['aptos', { ...stake, coins: 20 }, { ...stake, coins: 1 }],
  ['celo', { mode: 'register' }, { mode: 'lock', coins: 0.1 }],
  ['cosmos', { mode: 'delegate', valAddress: validatorsOf('cosmos')[0]?.address, coins: 1 }],
  ['multiversx', { mode: 'delegate', recipient: providers[0]?.contract, coins: 1 }],
  ['near', { mode: 'stake', recipient: nearPools[0]?.account_id, coins: 1 }],
]

/** Some syncs also read what was staked before, and so ask more and more. */
const MOST_MOMENTS = 15

afterEach(() => vi.unstubAllGlobals())

test.each(roads)(
  '%s: a stake counts once, between whichever questions its block comes',
  async (currencyId, ...steps) => {
    holdClock()
    const wallet = await openTestWallet(currencyId)
    const user = followAccount(wallet, (await wallet.scan())[0])
    const { magnitude = 0 } = wallet.currency.units[0] ?? {}
    const patches = steps.map(({ coins = 0, ...step }) => ({
      ...step,
      amount: new BigNumber(coins).shiftedBy(magnitude),
    }))
    for (const patch of patches.slice(0, -1)) await user.run(patch)
    const last = patches.at(-1)
    const half = last?.amount.div(2) ?? 0

    const { fetch } = globalThis
    const read = (account: Account) => [account.balance, getSendableBalance(account)]
    const failures: string[] = []
    let count = 0
    for (let moment = 0; moment <= count && moment < MOST_MOMENTS; moment++) {
      await user.send({ ...last })
      const answers: Promise<Response>[] = []
      const makeBlock = async () => {
        await Promise.all(answers.slice(0, moment))
        vi.setSystemTime(Date.now() + 20_000)
      }
      let block: Promise<void> | undefined
      vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => {
        if (answers.length >= moment) block ??= makeBlock()
        const answer = Promise.resolve(block).then(() => fetch(...request))
        answers.push(answer)
        return answer
      })
      const during = read(await user.sync(user.account))
      vi.unstubAllGlobals()
      count = answers.length
      await user.wait()
      const after = read(user.account)
      // The fee may come later.
      const isSame = during.every((sum, index) => after[index]?.minus(sum).abs().lt(half))
      if (!isSame) failures.push(`before question ${moment}: ${during}, then ${after}`)
    }
    expect(failures).toEqual([])
    await wallet.sandbox.stop()
  },
)
