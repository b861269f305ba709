import { expect, test } from 'vitest'
import { getEarnUiVersion } from './earn-ui-version.ts'

test('the earn app shows the form that the flags ask for, or its own', () => {
  const flags = { shouldDisplayEarnUpselling: true, baseUiVersion: 'v7' }
  expect(getEarnUiVersion({ ...flags, shouldDisplayEarnSimulator: true })).toBe('v4')
  expect(getEarnUiVersion(flags)).toBe('v3')
  const read = (baseUiVersion?: string) => getEarnUiVersion({ baseUiVersion })
  expect(['v7', '12', 'v0', '-1', '2.5', 'vv3', undefined].map(read)).toEqual([
    'v7',
    'v12',
    'v2',
    'v2',
    'v2',
    'v2',
    'v2',
  ])
})
