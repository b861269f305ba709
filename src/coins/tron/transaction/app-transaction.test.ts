import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { tronAppAdapter } from './app-transaction.ts'

const voteFor = (voteCount: number) => ({ mode: 'vote', votes: [{ address: 'T', voteCount }] })

// The chain would take bandwidth for energy, and bind the coins for two weeks.
test.each([[{ mode: 'freeze', resource: 'energy' }], [voteFor(1.5)], [voteFor(0)]])(
  'an app that asks for %j is refused',
  asked => {
    const walletApiTransaction = {
      family: 'tron',
      amount: new BigNumber(1),
      recipient: '',
      ...asked,
    }
    const read = () =>
      tronAppAdapter.getWalletAPITransactionSignFlowInfos({ walletApiTransaction, account: {} })
    expect(read).toThrow(expect.objectContaining({ name: 'InvalidParameterError' }))
  },
)
