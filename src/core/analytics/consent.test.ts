import { expect, test } from 'vitest'
import { parseConsentDate } from './consent-record.ts'
import {
  comparePolicyVersions,
  parsePolicyVersion,
  parseStoredPolicyVersion,
} from './policy-version.ts'

test.each([
  [2, '2.0'],
  ['2', '2.0'],
  ['2.0', '2.0'],
  ['2.10', '2.10'],
  ...[0, -1, 1.5, '0', '02', '1.05', '1.2.3', 'x2', ' 2', '', '2.', null, {}].map(value => [
    value,
    undefined,
  ]),
])('reads the policy version %j as %s', (value, normalized) => {
  expect(parsePolicyVersion(value)?.normalized).toBe(normalized)
})

test('reads a stored number as the version that it looks like', () => {
  expect(parseStoredPolicyVersion(1.5)).toEqual({ major: 1, minor: 5, normalized: '1.5' })
  expect(parseStoredPolicyVersion(2)?.normalized).toBe('2.0')
})

test('compares minor parts as numbers', () => {
  const versions = ['2.10', '1.9', '2.9', '10.0'].flatMap(text => parsePolicyVersion(text) ?? [])
  const sorted = versions.sort(comparePolicyVersions).map(({ normalized }) => normalized)
  expect(sorted).toEqual(['1.9', '2.9', '2.10', '10.0'])
})

test.each([
  ['2026-01-31T10:00:00.000Z', '2026-01-31T10:00:00.000Z'],
  ['2026-01-31T10:00:00+02:00', '2026-01-31T08:00:00.000Z'],
  ['2026-01-31', undefined],
  ['2026-01-31T10:00:00', undefined],
  ['2026-02-31T10:00:00Z', undefined],
  [1769853600000, undefined],
])('reads the consent date %j', (value, expected) => {
  expect(parseConsentDate(value)?.toISOString()).toBe(expected)
})
