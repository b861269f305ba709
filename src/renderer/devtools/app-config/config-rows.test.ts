import { expect, test } from 'vitest'
import type { AppConfigState } from '#core/config/app-config.ts'
import { listConfigRows } from './config-rows.ts'

const state: AppConfigState = {
  session: {
    switches: { api: { label: 'API', options: { staging: { URL: 's' }, prod: { URL: 'p' } } } },
    fixed: { REGION: 'eu' },
    default: 'staging',
    selections: { api: 'dev' },
    values: { URL: 's', REGION: 'eu' },
  },
  savedSelections: { api: 'dev' },
  savedDevValues: {},
  devValueErrors: {},
}
const readApi = (change: Partial<AppConfigState>) => listConfigRows({ ...state, ...change })[0]

test('a row waits for the next start when its choice or only a value has changed', () => {
  expect(readApi({})?.isPending).toBe(false)
  expect(readApi({ savedSelections: { api: 'prod' } })).toMatchObject({
    currentChoice: 'dev',
    selectedChoice: 'prod',
    isPending: true,
  })
  expect(readApi({ savedDevValues: { URL: 'mine' } })).toMatchObject({
    currentChoice: 'dev',
    selectedChoice: 'dev',
    isPending: true,
  })
})

test('outside of staging nobody sets values of their own', () => {
  const session = state.session && { ...state.session, default: 'prod' as const }
  expect(listConfigRows({ ...state, session }).map(({ choices }) => choices)).toEqual([
    ['staging', 'prod'],
    [],
  ])
})
