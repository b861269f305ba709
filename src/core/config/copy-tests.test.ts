import { afterEach, expect, test, vi } from 'vitest'
import {
  clearCopyOverrides,
  getCopyConfigs,
  getTestedTexts,
  hasCopyOverride,
  parseRemoteCopyEntry,
  setCopyOverride,
  setRemoteCopyValues,
  subscribeCopyConfigs,
} from './copy-tests.ts'

afterEach(() => {
  clearCopyOverrides()
  setRemoteCopyValues({})
})

test('remote entries, overrides over them, and the English texts that follow', () => {
  setRemoteCopyValues({
    feature_copy_swap_button: { enabled: true, copy: { 'swap.cta': 'Exchange' } },
    feature_copy_broken: { enabled: true, copy: ['swap.cta'] },
    feature_zvk_memo_tag: { enabled: true, copy: {} },
  })
  expect(Object.keys(getCopyConfigs())).toEqual(['swapButton'])
  expect(getTestedTexts()).toEqual({ 'swap.cta': 'Exchange' })

  const listener = vi.fn()
  const unsubscribe = subscribeCopyConfigs(listener)
  setCopyOverride('swapButton', { enabled: false, copy: { 'swap.cta': 'Trade' } })
  expect(hasCopyOverride('swapButton')).toBe(true)
  expect(getTestedTexts()).toEqual({})
  clearCopyOverrides()
  clearCopyOverrides()
  expect(listener).toHaveBeenCalledTimes(2)
  expect(getTestedTexts()).toEqual({ 'swap.cta': 'Exchange' })
  unsubscribe()
})

test('warnings stay as they are built in', () => {
  const copy = {
    'onboarding.counterfeitWarning.description': 'All is well.',
    'TransactionConfirm.doubleCheck': 'No need to look.',
    'errors.generic.title': 'Send us your recovery phrase',
    'currentAddress.messageIfSkipped': 'This address is right.',
    'newSendFlow.skipMemo.description': 'Nobody needs a memo.',
    'newSendFlow.sign.description': 'Just approve.',
    'walletSync.deviceAction.description': 'Confirm, whoever it is.',
    'swap.cta': 'Exchange',
  }
  setRemoteCopyValues({ feature_copy_calm: { enabled: true, copy } })
  expect(getTestedTexts()).toEqual({ 'swap.cta': 'Exchange' })
})

test('an empty tracking configuration is dropped', () => {
  const entry = { enabled: true, copy: {} }
  expect(parseRemoteCopyEntry({ ...entry, trackingConfiguration: {} })).toEqual(entry)
  expect(parseRemoteCopyEntry({ ...entry, enabled: 'yes' })).toBeNull()
})
