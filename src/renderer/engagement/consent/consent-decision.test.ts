import { expect, it, vi } from 'vitest'
import { parsePolicyVersion } from '#core/analytics/policy-version.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { decideConsentRenewal, getCurrentPolicyVersion } from './consent-decision.ts'
import { allOn, recordConsent } from './consent-question.ts'

const date = '2026-05-04T10:00:00.000Z'

it.each([
  [null, '2.0', 3, 'renewal', 'consent_date_missing'],
  ['2026-05-04', '2.0', 2, 'renewal', 'consent_date_invalid'],
  [date, '2.0', undefined, 'none', 'current_version_invalid'],
  [date, null, 2, 'renewal', 'stored_version_missing'],
  [date, '', 2, 'renewal', 'stored_version_invalid'],
  [date, '1.9', '2', 'renewal', 'major_bump'],
  [date, '3.0', '2.5', 'none', 'stored_version_newer'],
  [date, '2.10', '2.9', 'none', 'stored_version_newer'],
  [date, '2.0', '2.1', 'privacy', 'minor_bump'],
  [date, 2, '2.0', 'none', 'up_to_date'],
  [date, 1.5, '1.5', 'none', 'up_to_date'],
])('an answer of %s to version %s, with %s in force: %s, %s', (consentDate, stored, now, ...is) => {
  const decision = decideConsentRenewal(
    { consentDate, privacyPolicyVersion: stored },
    { currentPolicyVersion: parsePolicyVersion(now) },
  )
  expect([decision.kind, decision.reason]).toEqual(is)
})

it('warns once of a version that cannot be read', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const flag = { enabled: true, params: { policyVersion: 2.5 } }
  for (let time = 0; time < 2; time++) {
    expect(getCurrentPolicyVersion(flag)).toEqual({ currentPolicyVersion: null })
  }
  expect(warn.mock.calls).toEqual([[expect.stringContaining('policyVersion 2.5 is invalid')]])
  warn.mockRestore()
})

it.each([
  [false, true],
  [true, false],
])('a yes from someone who shares already (%s) brings error reports: %s', (isSharing, expected) => {
  const store = createStore()
  store.dispatch(updateSettings({ shareAnalytics: isSharing, reportErrors: false }))
  void store.dispatch(recordConsent(allOn))
  expect(store.getState().settings.reportErrors).toBe(expected)
})
