import { expect, test } from 'vitest'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  isAddressRefused,
  markAddressConfirmed,
  markAddressRefused,
} from './refused-addresses.slice.ts'

test('a refused address is not given out by another account either', () => {
  const { dispatch, getState } = createStore()
  const account = (id: string, freshAddress: string) => ({ id, freshAddress })
  const [refused, sameAddress] = [account('ethereum', '0x1'), account('polygon', '0x1')]
  const [later, other] = [account('ethereum', '0x2'), account('base', '0x2')]
  const listRefused = () =>
    [refused, sameAddress, later, other].map(one => isAddressRefused(getState(), one))
  dispatch(markAddressRefused(refused))
  expect(listRefused()).toEqual([true, true, true, false])
  dispatch(markAddressConfirmed(refused))
  expect(listRefused()).toEqual([false, false, false, false])
})
