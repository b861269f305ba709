import { combineReducers, configureStore } from '@reduxjs/toolkit'
import { beforeEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import { type CardIssuer, createCardIssuer } from '#sandbox/services/card/card-service.ts'
import { cardApi } from './card-api.slice.ts'
import { challengeOf, startCardLogin } from './card-login.ts'
import { cardSession, endCardSession, openCardSession } from './card-session.slice.ts'

const issuerAddress = 'https://issuer.test/card'

let issuer: CardIssuer
let answer: (request: Request) => Response | Promise<Response>

beforeEach(() => {
  setEnv('CARD_BAANX_API_URL', issuerAddress)
  setEnv('CARD_OAUTH_REDIRECT_URI', `${issuerAddress}/done`)
  issuer = createCardIssuer(() => issuerAddress)
  answer = request => issuer.service.answer(request)
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
    answer(new Request(String(url).replace('/card/', '/'), init)),
  )
})

/** Follows the issuer's pages as a browser would, without their button. */
async function signIn() {
  const login = startCardLogin()
  const page = new Request(`https://issuer.test/signed-in?${new URLSearchParams(login.inputs)}`)
  const end = (await issuer.service.answer(page)).headers.get('Location') ?? ''
  expect(login.isDone(end)).toBe(true)
  return { login, end, tokens: await login.finish(end) }
}

async function openStore() {
  const store = configureStore({
    reducer: combineReducers({
      [cardSession.reducerPath]: cardSession.reducer,
      [cardApi.reducerPath]: cardApi.reducer,
    }),
    middleware: defaults => defaults().concat(cardApi.middleware),
  })
  store.dispatch(openCardSession((await signIn()).tokens))
  const { getCardUser, getCardStatus, getCardCashback, getInternalWallets } = cardApi.endpoints
  const anew = { forceRefetch: true }
  const askAll = () =>
    Promise.all([
      store.dispatch(getCardUser.initiate(undefined, anew)),
      store.dispatch(getCardStatus.initiate(undefined, anew)),
      store.dispatch(getCardCashback.initiate(undefined, anew)),
      store.dispatch(getInternalWallets.initiate(undefined, anew)),
    ])
  return { ...store, askAll, readTokens: () => store.getState().cardSession.tokens }
}

test('a sign-in proves itself as RFC 7636 says, and takes no answer of another one', async () => {
  expect(challengeOf('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk')).toBe(
    'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM',
  )
  const { end } = await signIn()
  await expect(startCardLogin().finish(end)).rejects.toMatchObject({ name: 'CardLoginRefused' })
})

test('all requests that wait share one renewal', async () => {
  const { askAll, readTokens } = await openStore()
  const before = readTokens()
  issuer.expireTokens()
  const answers = await askAll()
  expect(answers.map(({ isSuccess }) => isSuccess)).toEqual([true, true, true, true])
  expect(issuer.renewals).toEqual([before?.refreshToken])
  expect(readTokens()).not.toEqual(before)
})

test('without a network the session stays, and is renewed later', async () => {
  const { askAll, readTokens } = await openStore()
  issuer.expireTokens()
  answer = request =>
    request.url.endsWith('/token')
      ? Promise.reject(new TypeError('Failed to fetch'))
      : issuer.service.answer(request)
  expect((await askAll()).every(({ isError }) => isError)).toBe(true)
  expect(readTokens()).not.toBeNull()
  answer = request => issuer.service.answer(request)
  expect((await askAll()).every(({ isSuccess }) => isSuccess)).toBe(true)
})

test('a refused renewal ends the session', async () => {
  const { askAll, readTokens, dispatch } = await openStore()
  dispatch(openCardSession({ accessToken: 'old', refreshToken: 'spent' }))
  expect((await askAll()).every(({ isError }) => isError)).toBe(true)
  expect(issuer.renewals).toEqual(['spent'])
  expect(readTokens()).toBeNull()
})

test('nobody gets what belongs to the user before', async () => {
  const { askAll, readTokens, dispatch } = await openStore()
  const { tokens } = await signIn()
  issuer.expireTokens()
  answer = async request => {
    if (request.url.endsWith('/token')) {
      dispatch(endCardSession())
      dispatch(openCardSession(tokens))
    }
    return issuer.service.answer(request)
  }
  const errors = (await askAll()).map(({ error }) => error)
  expect(errors).toEqual(Array(4).fill(expect.objectContaining({ message: 'card_stale_request' })))
  expect(readTokens()).toEqual(tokens)
})

test('a card can be frozen although its issuer has failed too often', async () => {
  setNetworkConfig({ pausesServices: true, getCallsRetry: 0 })
  const { askAll, dispatch } = await openStore()
  answer = () => Response.json({}, { status: 500 })
  await askAll()
  answer = request => issuer.service.answer(request)
  const { error } = await dispatch(cardApi.endpoints.freezeCard.initiate())
  expect(error).toBeUndefined()
  expect(issuer.state.status).toBe('FROZEN')
})
