// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { OfferedAsset } from '../assets/offered-assets.ts'
import {
  closeDialog,
  type ModularDialogParams,
  modularDialogPresentationSelector,
  openDialog,
  resetModularDialogState,
  setSearchedValue,
} from './modular-dialog.slice.ts'
import { usePickerTrail } from './use-picker-trail.ts'

const onPolygon = { ...testToken, id: 'polygon/test', parentCurrencyId: 'polygon' }
const offer = (...currencies: (typeof testToken)[]) => ({ currencies }) as unknown as OfferedAsset

function start(initialProps: ModularDialogParams = {}) {
  const { result, rerender } = renderHook(usePickerTrail, { initialProps })
  return {
    rerender,
    do: (step: (trail: typeof result.current) => void) => {
      act(() => step(result.current))
      return result.current.stop
    },
  }
}

it('asks for the network only where there are several, and leads back the same way', () => {
  const picker = start()
  const asset = offer(testToken, onPolygon)
  expect(picker.do(trail => trail.chooseAsset(asset)).step).toBe('NETWORK_SELECTION')
  const stop = picker.do(trail => trail.chooseNetwork('polygon', asset))
  expect(stop).toEqual({ step: 'ACCOUNT_SELECTION', currency: onPolygon })
  expect(picker.do(trail => trail.goBack?.()).step).toBe('NETWORK_SELECTION')
  expect(picker.do(trail => trail.goBack?.()).step).toBe('ASSET_SELECTION')

  picker.do(trail => trail.takeOnlyAsset(offer(testToken)))
  picker.do(trail =>
    expect([trail.stop.step, trail.goBack]).toEqual(['ACCOUNT_SELECTION', undefined]),
  )
  picker.rerender({})
  expect(picker.do(() => {}).step).toBe('ASSET_SELECTION')
})

it('ends with the asset where no account is wanted', () => {
  const onAssetSelected = vi.fn()
  const picker = start({ onAssetSelected })
  expect(picker.do(trail => trail.chooseAsset(offer(testToken))).step).toBe('ASSET_SELECTION')
  expect(onAssetSelected).toHaveBeenCalledExactlyOnceWith(testToken)
})

it('remembers what the user searched for after the asset dialog is closed', () => {
  const store = createStore()
  store.dispatch(setSearchedValue('bit'))
  store.dispatch(openDialog({ presentation: 'embedded' }))
  expect(modularDialogPresentationSelector(store.getState())).toBe('embedded')
  store.dispatch(closeDialog())
  expect(store.getState().modularDialog).toMatchObject({ searchedValue: 'bit', dialogParams: null })
  store.dispatch(resetModularDialogState())
  expect(store.getState().modularDialog.searchedValue).toBeUndefined()
})
