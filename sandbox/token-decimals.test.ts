import { expect, test } from 'vitest'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import { loadFamilies } from './load-families.ts'
import { openTestWallet } from './test-wallet.ts'

test.each([
  'ethereum',
  'solana',
  'sui',
  'aptos',
  'ton',
  'multiversx',
  'hedera',
  'algorand',
  'vechain',
  'tron',
])(
  '%s: a list of tokens that puts the point elsewhere than the chain gets no signature',
  async id => {
    const roads = [...(await loadFamilies()).values()].flatMap(({ road }) => road ?? [])
    const recipient = roads.find(({ currencyId }) => currencyId === id)?.recipient
    const wallet = await openTestWallet(id)
    const accounts = await wallet.scan()
    const account = accounts.find(one => listTokenAccounts(one).some(isRich)) as Account
    const token = listTokenAccounts(account).find(isRich) as TokenAccount
    const { bridge } = wallet
    const patch = { recipient, amount: token.balance.idiv(10), subAccountId: token.id }
    const draft = bridge.updateTransaction(bridge.createTransaction(account), patch)
    const transaction = await bridge.prepareTransaction(account, draft)

    const wrong = wallet.sign(misread(account), transaction)
    await expect(wrong).rejects.toMatchObject({ name: 'UntrueChainData' })
    await expect(wallet.sign(account, transaction)).resolves.toBeTruthy()
    await wallet.sandbox.stop()
  },
)

const isRich = ({ balance }: TokenAccount): boolean => balance.gt(100)

function misread(account: Account): Account {
  const change = ({ token, ...rest }: TokenAccount): TokenAccount => {
    const units = token.units.map(unit => ({ ...unit, magnitude: unit.magnitude - 2 }))
    return { ...rest, token: { ...token, units } } as TokenAccount
  }
  return { ...account, subAccounts: listTokenAccounts(account).map(change) }
}
