import { expect, test } from 'vitest'
import { stacksTransactionModule } from './transaction.ts'

test('a stored transaction of an unknown network is refused; new ones name none', () => {
  const read = (network: object) =>
    stacksTransactionModule.fromTransactionRaw({
      ...{ family: 'stacks', amount: '5', recipient: '', ...network },
    })
  expect(read({})).not.toHaveProperty('network')
  expect(read({ network: 'testnet' })).toHaveProperty('network', 'testnet')
  expect(() => read({ network: 'moonnet' })).toThrow('network moonnet not valid')
})
