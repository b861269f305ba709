import { NEVER, of, throwError } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { applyPaste } from './address-entry.ts'
import { getNameInitial, getNameInitials } from './contact-names.ts'
import {
  mergeContactsFlagOverride,
  normalizeContactsFlagParams,
  parseExcludedCurrencyIdsText,
} from './contacts-feature.ts'
import { getContactsDeviceIntentInput, isContactsDeviceSupported } from './device-target.ts'
import {
  catchContactsIntentError,
  classifyContactsIntentError,
  createIntentReporter,
} from './intent-errors.ts'

test.each([
  [{ _tag: 'ContactsCommandError', errorCode: '6A80' }, 'device-rejected'],
  [{ _tag: 'ContactsCommandError', errorCode: '6982' }, 'existing-group-verification-failed'],
  [{ _tag: 'ContactsCommandError', errorCode: '6984' }, 'unsupported-operation'],
  [{ _tag: 'ContactsVersionRequirementError', message: 'too old' }, 'app-version-too-low'],
  [{ _tag: 'OtherError', errorCode: '6982' }, 'failed'],
  [undefined, 'failed'],
])('%o is shown as "%s"', (failure, type) => {
  const message = failure && 'message' in failure ? failure.message : failure?._tag
  const error = new Error(message ?? 'Contacts device intent failed')
  expect(classifyContactsIntentError(failure)).toEqual({ type, error })
})

test('a job tells once how it ended, also when it is left', () => {
  const onReport = vi.fn()
  const { cancelOnUnsubscribe } = createIntentReporter(onReport)
  of(1).pipe(cancelOnUnsubscribe()).subscribe()
  throwError(() => 1)
    .pipe(cancelOnUnsubscribe())
    .subscribe({ error() {} })
  expect(onReport).not.toHaveBeenCalled()
  for (const _ of [1, 2]) NEVER.pipe(cancelOnUnsubscribe()).subscribe().unsubscribe()
  expect(onReport).toHaveBeenCalledOnce()
  expect(onReport.mock.lastCall?.[0].error.name).toBe('ContactDeviceIntentCancelledError')
})

test('a lost device is left to whoever runs the job', () => {
  const lost = { originalError: { _tag: 'DeviceDisconnectedWhileSendingError' } }
  const [onState, onError] = [vi.fn(), vi.fn()]
  catchContactsIntentError(lost, () => {}).subscribe({ next: onState, error: onError })
  catchContactsIntentError({ _tag: 'Other' }, () => {}).subscribe(onState)
  expect(onError).toHaveBeenCalledWith(lost)
  expect(onState.mock.calls).toEqual([[{ type: 'failed', error: new Error('Other') }]])
})

test('only networks whose app keeps contacts can be saved', () => {
  const token = 'polygon/erc20/usd_coin'
  expect(getContactsDeviceIntentInput(token, { chainId: 137 })).toEqual({
    blockchainFamily: 'evm',
    chainId: 137,
    initializationInput: { appName: 'Ethereum', dependencies: [], requireLatestFirmware: false },
  })
  expect(getContactsDeviceIntentInput('tron', undefined)).toMatchObject({ chainId: 195 })
  expect(isContactsDeviceSupported('ethereum', { chainId: '1' })).toBe(false)
  expect(isContactsDeviceSupported('bitcoin', { chainId: 1 })).toBe(false)
})

test('a remote configuration of any form gives a usable one', () => {
  const defaults = {
    newBadge: false,
    eligibleAddressFamilies: ['evm'],
    excludedCurrencyIds: [],
  }
  const odd = { newBadge: 'true', eligibleAddressFamilies: ['EVM', ' evm ', ''] }
  for (const params of [undefined, null, [], { ...odd, excludedCurrencyIds: [1] }])
    expect(normalizeContactsFlagParams(params)).toEqual(defaults)
  expect(parseExcludedCurrencyIdsText(' a,b,,a ')).toEqual(['a', 'b'])
  expect(mergeContactsFlagOverride(undefined, { params: { newBadge: true } })).toEqual({
    enabled: false,
    params: { ...defaults, newBadge: true },
  })
})

test('names give initials in any script', () => {
  expect(['élan', 'e\u0301lan', '1st', ' a'].map(getNameInitial)).toEqual(['É', 'E\u0301', '', ''])
  expect(['ann-marie lee', 'Bob', '42'].map(getNameInitials)).toEqual(['AM', 'B', ''])
})

test.each([
  [1, 3, 'aXYd'],
  [2, 2, 'abXYcd'],
  [null, null, 'abcdXY'],
])('a paste over %s to %s', (selectionStart, selectionEnd, text) => {
  const event = {
    currentTarget: { selectionStart, selectionEnd },
    clipboardData: { getData: () => 'XY' },
  }
  expect(applyPaste('abcd', event)).toBe(text)
})
