import { configureStore } from '@reduxjs/toolkit'
import { expect, test, vi } from 'vitest'
import { z } from 'zod'
import {
  type AppConfigSession,
  appConfig,
  createAppConfigMiddleware,
  reloadApp,
  removeDevValue,
  resolveAppConfigValues,
  selectOption,
  setDevValue,
  startSession,
} from './app-config.ts'

const session: AppConfigSession = {
  switches: {
    sync: {
      label: 'Sync',
      options: {
        staging: { trustchain: 'https://t.staging', cloud: 'https://c.staging' },
        prod: { trustchain: 'https://t.prod', cloud: 'https://c.prod' },
      },
    },
  },
  fixed: { region: 'eu', retries: 3 },
  default: 'staging',
  selections: {},
  values: {},
}

function startStore(ofSession = session) {
  const host = { schemas: { cloud: z.url('must be an address') }, save: vi.fn(), reload: vi.fn() }
  const store = configureStore({
    reducer: { appConfig: appConfig.reducer },
    middleware: getDefault => getDefault().concat(createAppConfigMiddleware(host)),
  })
  store.dispatch(startSession({ session: ofSession, savedSelections: {}, savedDevValues: {} }))
  return { host, store, state: () => store.getState().appConfig }
}

test.each([
  [{}, { trustchain: 'https://t.staging', cloud: 'https://c.staging', region: 'eu' }],
  [{ sync: 'prod' }, { trustchain: 'https://t.prod', cloud: 'https://c.prod', region: 'eu' }],
  [{ sync: 'dev' }, { trustchain: 'https://t.staging', cloud: 'https://c.dev', region: 'eu' }],
  [{ region: 'dev' }, { cloud: 'https://c.staging', region: 'us' }],
] as const)('with the selections %j the app runs on %j', (selections, values) => {
  const devValues = { cloud: 'https://c.dev', region: 'us' }
  expect(resolveAppConfigValues(session, selections, devValues)).toMatchObject({
    ...values,
    retries: 3,
  })
})

test('a refused value is shown with its reason, a good one saved for the next start', () => {
  const { host, store, state } = startStore()
  store.dispatch(setDevValue({ name: 'cloud', value: 'nowhere' }))
  store.dispatch(setDevValue({ name: 'toString', value: 'x' }))
  expect(state().devValueErrors).toEqual({
    cloud: { value: 'nowhere', message: 'must be an address' },
    toString: { value: 'x', message: '"toString" is not a config value' },
  })
  expect(host.save).not.toHaveBeenCalled()

  store.dispatch(setDevValue({ name: 'cloud', value: 'https://c.dev' }))
  expect(state().devValueErrors).not.toHaveProperty('cloud')
  expect(host.save).toHaveBeenLastCalledWith({
    savedSelections: {},
    savedDevValues: { cloud: 'https://c.dev' },
  })
  store.dispatch(removeDevValue('cloud'))
  expect(host.save).toHaveBeenLastCalledWith({ savedSelections: {}, savedDevValues: {} })

  store.dispatch(reloadApp())
  expect(host.reload).toHaveBeenCalledOnce()
})

test('developer values are for staging, and environments for switches only', () => {
  const staging = startStore()
  staging.store.dispatch(selectOption({ id: 'region', selectionId: 'prod' }))
  expect(staging.state().savedSelections).toEqual({})
  staging.store.dispatch(selectOption({ id: 'region', selectionId: 'dev' }))
  expect(staging.state().savedSelections).toEqual({ region: 'dev' })

  const prod = startStore({ ...session, default: 'prod' })
  prod.store.dispatch(selectOption({ id: 'sync', selectionId: 'dev' }))
  expect(prod.state().savedSelections).toEqual({})
})
