// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { acceptTermsVersion, isAcceptedTermsVersionCurrent } from './terms-version.ts'

it('asks again for terms that were accepted before the last change, or unreadably', () => {
  expect(isAcceptedTermsVersionCurrent()).toBe(false)
  for (const earlier of ['2021-12-01', 'yes']) {
    localStorage.setItem('acceptedTermsVersion', earlier)
    expect(isAcceptedTermsVersionCurrent()).toBe(false)
  }
  acceptTermsVersion()
  expect(isAcceptedTermsVersionCurrent()).toBe(true)
})
