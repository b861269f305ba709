import { expect, test } from 'vitest'
import { listLiveSettings, sandboxEnvironment } from './sandbox-environment.mjs'

const sandbox = {
  MANAGER_API_BASE: 'http://127.0.0.1:1',
  APPS_WITHOUT_SANDBOX: 'http://127.0.0.1:1',
  FEATURE_FLAGS: '{"zvwPayTab":{"enabled":true},"releaseTour":{"enabled":true}}',
}

test('flags and apps are tried in the sandbox, and other services are live ones', () => {
  const own = {
    APPS_WITHOUT_SANDBOX: 'https://app.test',
    FEATURE_FLAGS: '{"releaseTour":{"enabled":false}}',
  }
  expect(listLiveSettings(sandbox, own)).toEqual([])
  expect(sandboxEnvironment(sandbox, own)).toMatchObject({
    ...sandbox,
    APPS_WITHOUT_SANDBOX: 'http://127.0.0.1:1,https://app.test',
    FEATURE_FLAGS: '{"zvwPayTab":{"enabled":true},"releaseTour":{"enabled":false}}',
  })
  const live = { ...own, MANAGER_API_BASE: 'https://manager.test' }
  expect(listLiveSettings(sandbox, live)).toEqual(['MANAGER_API_BASE'])
})
