import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { countervaluesPaths } from '#core/countervalues/countervalues-protocol.ts'
import { setEnv } from '#core/env/env.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { counterValueOptionsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { getSupportedFiats } from './supported-fiats-query.ts'

const service = 'https://service.test'
const server = setupServer()
beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())

const listOffered = ({ getState }: ReturnType<typeof createStore>) =>
  counterValueOptionsSelector(getState()).map(({ value }) => value)
const everything = listOffered(createStore())

it.each([
  ['each once, without what has no prices', ['eur', 'EUR', 3, 'rub', 'usd', 'xyz'], ['EUR', 'USD']],
  ['what was known, after an empty answer', [], everything],
  ['what was known, after a failure', null, everything],
])('offers %s', async (_, answer, expected) => {
  server.use(
    http.get(service + countervaluesPaths.supportedFiats, () =>
      answer ? HttpResponse.json(answer) : new HttpResponse(null, { status: 400 }),
    ),
  )
  const store = createStore()
  await store.dispatch(getSupportedFiats.initiate())
  expect(listOffered(store)).toEqual(expected)
  expect(store.getState().supportedFiats.fiatsReady).toBe(true)
})
