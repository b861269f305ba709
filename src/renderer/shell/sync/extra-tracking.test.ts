import { expect, it } from 'vitest'
import { wipe } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addExtraTrackingPairs, extraTrackingPairsSelector } from './extra-tracking.slice.ts'

it('tracks each extra pair once, until the rates are wiped', () => {
  const store = createStore()
  const [from, to] = ['bitcoin', 'ethereum'].map(getCryptoCurrencyById) as [never, never]
  const pair = { from, to, startDate: new Date() }
  store.dispatch(addExtraTrackingPairs([pair, { ...pair }]))
  const tracked = extraTrackingPairsSelector(store.getState())
  expect(tracked).toEqual([pair])
  store.dispatch(addExtraTrackingPairs([{ ...pair }]))
  expect(extraTrackingPairsSelector(store.getState())).toBe(tracked)
  store.dispatch(wipe())
  expect(extraTrackingPairsSelector(store.getState())).toEqual([])
})
