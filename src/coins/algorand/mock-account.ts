import { BigNumber } from '#core/amounts/big-number.ts'
import { randomHex } from '#core/mock-bridge/seeded-random.ts'
import type { MockAccount, MockRandom } from '#core/model/coin-module-descriptor.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { type AlgorandAccount, getAlgorandResources } from './account.ts'
import { writeAddress } from './address.ts'

/** In milliseconds. */
const BLOCK_TIME = 900_000
const LONGEST_AGE = 100_000_000

const nothing = () => new BigNumber(0)

export const algorandMockAccount: MockAccount = {
  genAccountEnhanceOperations(account: AlgorandAccount, random: MockRandom): AlgorandAccount {
    const operations = [...account.operations]
    for (const type of ['OPT_IN', 'OPT_OUT'] as const) {
      const index = random.nextInt(10)
      const known = { ...account, operations }
      operations.splice(index, 0, makeConsent(known, type, operations[index]?.date, random))
    }
    return {
      ...account,
      operations,
      operationsCount: account.operationsCount + 2,
      algorandResources: {
        rewards: account.balance.times(0.01).integerValue(),
        nbAssets: account.subAccounts?.length ?? 0,
      },
    }
  },

  postSyncAccount(account: AlgorandAccount): AlgorandAccount {
    const { rewards = nothing() } = getAlgorandResources(account) ?? {}
    return { ...account, spendableBalance: account.balance.plus(rewards) }
  },

  postScanAccount(account: AlgorandAccount, { isEmpty }): AlgorandAccount {
    if (!isEmpty) return account
    const { nbAssets = 0 } = getAlgorandResources(account) ?? {}
    const algorandResources = { rewards: nothing(), nbAssets }
    return { ...account, algorandResources, operations: [], subAccounts: [] }
  },
}

function makeConsent(
  { id, operations, blockHeight }: AlgorandAccount,
  type: OperationType,
  before = new Date(),
  random: MockRandom,
): Operation {
  const date = new Date(before.getTime() - LONGEST_AGE * random.next() * random.next())
  const address = writeAddress(Uint8Array.from({ length: 32 }, () => random.nextInt(255)))
  return {
    id: `mock_op_${operations.length}_${type}_${id}`,
    hash: randomHex(random, 64),
    type,
    value: nothing(),
    fee: nothing(),
    senders: [address],
    recipients: [address],
    accountId: id,
    blockHash: randomHex(random, 64),
    blockHeight: blockHeight - Math.floor((Date.now() - date.getTime()) / BLOCK_TIME),
    date,
    extra: { rewards: nothing(), memo: 'memo', assetId: 'Thether' },
  }
}
