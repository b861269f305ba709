import { expect, test } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { sampleCardTokens } from '#packages/pay/card-api/samples/sample-session.ts'
import { storedCardSession } from './pay-card-auth.slice.ts'

test('a made-up session lives only as long as its answers are made up too', () => {
  expect(storedCardSession.restore(sampleCardTokens)).toBeUndefined()
  expect(storedCardSession.restore({ accessToken: 'a', refreshToken: 'b' })).toBeDefined()
  setEnv('ENABLE_REQUEST_MOCKING', 'true')
  expect(storedCardSession.restore(sampleCardTokens)).toBeDefined()
  setEnv('ENABLE_REQUEST_MOCKING', '')
})
