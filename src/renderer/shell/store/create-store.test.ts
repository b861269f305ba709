import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import {
  marketSelector,
  setMarketCategory,
  setMarketCurrentPage,
  setMarketOptions,
} from '#renderer/screens/market/market.slice.ts'
import {
  addLocalContentCards,
  notificationsCardsSelector,
  setNotificationsCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { accountsLoaded } from './accounts/accounts.slice.ts'
import { createStore } from './create-store.ts'
import { addDevice, removeDevice } from './devices.slice.ts'
import { closeModal, getModalData, openModal } from './modals.slice.ts'
import { setAnonymousUserNotifications, setShareAnalytics } from './settings/settings.slice.ts'

declare module './modals.slice.ts' {
  interface ModalData {
    MODAL_TEST: { text: string }
  }
}

it('leaves accounts as they came, because freezing them walks every operation', () => {
  const account = makeTestAccount('0x1')
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  store.dispatch({ type: 'MODAL_OPEN', payload: { name: 'MODAL_SEND', data: { account } } })
  expect(store.getState().accounts[0]).toBe(account)
  expect(Object.isFrozen(account.operations)).toBe(false)
})

it('gives the data of a modal only while it is open', () => {
  const store = createStore()
  const readData = () => getModalData(store.getState(), 'MODAL_TEST')
  store.dispatch(openModal('MODAL_TEST', { text: 'hello' }))
  expect(readData()).toEqual({ text: 'hello' })
  store.dispatch(closeModal('MODAL_TEST'))
  expect(readData()).toBeUndefined()
})

it('keeps the first entry of a device, and no current device after that one left', () => {
  const store = createStore()
  const first = { deviceId: 'a', modelId: 'tavro', wired: true } as const
  const second = { deviceId: 'b', modelId: 'mirel', wired: true } as const
  for (const device of [first, second, { ...first, deviceName: 'again' }]) {
    store.dispatch(addDevice(device))
  }
  expect(store.getState().devices).toEqual({ devices: [first, second], currentDevice: second })
  store.dispatch(removeDevice(second))
  expect(store.getState().devices).toEqual({ devices: [first], currentDevice: null })
})

it('goes back to the first page only when the list becomes another one', () => {
  const store = createStore()
  const pageAfter = (action: Parameters<typeof store.dispatch>[0]) => {
    store.dispatch(setMarketCurrentPage(3))
    store.dispatch(action)
    return marketSelector(store.getState()).currentPage
  }
  expect(pageAfter(setMarketOptions({ counterCurrency: 'EUR' }))).toBe(3)
  expect(pageAfter(setMarketOptions({ search: 'bit' }))).toBe(1)
  expect(pageAfter(setMarketCategory('all'))).toBe(3)
  expect(pageAfter(setMarketCategory('stocks'))).toBe(1)
})

it('replaces a local category and keeps the texts that the new one lacks', () => {
  const store = createStore()
  const add = (category: { id: string; categoryId: string; title?: string; cta?: string }) =>
    store.dispatch(addLocalContentCards({ category, cards: [{ id: `card of ${category.id}` }] }))
  add({ id: '1', categoryId: 'offers', title: 'Old', cta: 'Open' })
  add({ id: '2', categoryId: 'news' })
  add({ id: '3', categoryId: 'offers', title: 'New' })
  const { localCategoriesCards, localCategoryChildCards } = store.getState().dynamicContent
  expect(localCategoriesCards).toMatchObject([{ id: '2' }, { id: '3', title: 'New', cta: 'Open' }])
  expect(localCategoryChildCards).toHaveLength(3)
})

it('remembers seen cards itself while the service may not know them', () => {
  const store = createStore()
  const listSeen = () =>
    notificationsCardsSelector(store.getState()).flatMap(({ id, viewed }) => (viewed ? id : []))
  store.dispatch(
    setNotificationsCards([
      { id: 'a', viewed: true },
      { id: 'b', viewed: false },
    ]),
  )
  store.dispatch(setAnonymousUserNotifications({ notifications: { b: 1 } }))
  expect(listSeen()).toEqual(['b'])
  store.dispatch(setShareAnalytics(true))
  expect(listSeen()).toEqual(['a'])
})
