import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { countervaluesPaths } from '#core/countervalues/countervalues-protocol.ts'
import { setEnv } from '#core/env/env.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getSupportedFiats } from './supported-fiats-query.ts'

const service = 'https://service.test'
const server = setupServer()
beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())

const everything = createStore().getState().supportedFiats.fiats

it.each([
  ['each once, without what has no prices', ['eur', 'EUR', 3, 'rub', 'usd', 'xyz'], ['EUR', 'USD']],
  ['what was known, after an empty answer', [], everything.map(({ ticker }) => ticker)],
  ['what was known, after a failure', null, everything.map(({ ticker }) => ticker)],
])('offers %s', async (_, answer, expected) => {
  server.use(
    http.get(service + countervaluesPaths.supportedFiats, () =>
      answer ? HttpResponse.json(answer) : new HttpResponse(null, { status: 400 }),
    ),
  )
  const { dispatch, getState } = createStore()
  await dispatch(getSupportedFiats.initiate())
  const { fiats, fiatsReady } = getState().supportedFiats
  expect(fiats.map(({ ticker }) => ticker)).toEqual(expected)
  expect(fiatsReady).toBe(true)
})
