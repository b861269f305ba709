import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { StacksFamilyData } from './intent.ts'

export type StacksMode = 'send' | 'delegate' | 'extend' | 'undelegate'

/** What older versions have stored with a transaction. */
const networks: unknown[] = ['mainnet', 'testnet', 'devnet']

/** `valAddress` is the pool that a stake is with. */
export type StacksTransaction = GenericTransaction & {
  network?: string
  mode?: StacksMode
  familySpecificData?: StacksFamilyData
}

const common = createTransactionModule<StacksTransaction>('stacks', {
  amounts: ['fees'],
  others: ['mode', 'valAddress', 'familySpecificData', 'assetReference', 'assetOwner', 'network'],
  describe: ({ valAddress }) => (valAddress ? [`  pool=${valAddress}`] : []),
})

export const stacksTransactionModule: typeof common = {
  ...common,
  fromTransactionRaw(raw) {
    const { network } = raw
    if (network !== undefined && !networks.includes(network)) {
      throw new Error(`network ${network} not valid`)
    }
    return common.fromTransactionRaw(raw)
  },
}
