import { expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openAccountActionForCurrency } from './open-account-action.ts'

const account = makeTestAccount('0x1')
const tokenAccount = makeTestTokenAccount(account)
const parent = { ...account, subAccounts: [tokenAccount] }

function makeContext(store = createStore()) {
  const openAddAccountFlow = vi.fn()
  const openAssetFlow = vi.fn()
  const openSendFlow = vi.fn()
  const { dispatch } = store
  return { dispatch, accounts: [parent], openAddAccountFlow, openAssetFlow, openSendFlow }
}

it('follows a request as far as it can be understood', async () => {
  setCryptoAssetsStore({
    findTokenById: async (id: string) => {
      if (id === testToken.id) return testToken
      throw new Error('offline')
    },
  } as never)
  const store = createStore()
  const context = makeContext(store)
  const open = (...request: [action: 'send' | 'receive', currencyId?: string, amount?: unknown]) =>
    openAccountActionForCurrency(request[0], request[1], 'to', request[2], context)

  await open('send', undefined, '1.5')
  await open('send', testToken.id, { not: 'a text' })
  expect(context.openSendFlow.mock.calls).toEqual([
    [{ recipient: 'to', amount: '1.5' }],
    [{ recipient: 'to', amount: undefined, account: tokenAccount, parentAccount: parent }],
  ])

  await open('receive', testToken.id, '1.5')
  const { data } = store.getState().modals.MODAL_RECEIVE as { data: { amount: unknown } }
  expect(data).toMatchObject({ account: tokenAccount, shouldUseReceiveOptions: false })
  expect(String(data.amount)).toBe('1500000')

  await open('send', 'nonsense')
  expect(context.openAssetFlow).toHaveBeenCalledOnce()
})

it('forgets a request that waits for a service once there is another', async () => {
  let answer = (_token: typeof testToken) => {}
  const lookup = new Promise(resolve => {
    answer = resolve
  })
  setCryptoAssetsStore({ findTokenById: () => lookup } as never)
  const context = { ...makeContext(), accounts: [account] }
  const first = openAccountActionForCurrency('send', testToken.id, 'first', '1', context)
  await openAccountActionForCurrency('send', 'ethereum', 'second', '2', context)
  answer(testToken)
  await first
  expect(context.openAddAccountFlow).not.toHaveBeenCalled()
  expect(context.openSendFlow.mock.calls).toMatchObject([[{ recipient: 'second' }]])
})

it('goes on with an account that had to be added first', async () => {
  const context = { ...makeContext(), accounts: [] }
  await openAccountActionForCurrency('send', 'ethereum', undefined, undefined, context)
  const [currency, goOn] = context.openAddAccountFlow.mock.lastCall ?? []
  expect(currency.id).toBe('ethereum')
  goOn(tokenAccount, parent)
  expect(context.openSendFlow.mock.lastCall).toMatchObject([{ parentAccount: parent }])
})
