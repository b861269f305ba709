import { expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type LogRecord, listenLogs } from '#core/log/log.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { toAppInputs } from '../catalogue/app-inputs.ts'
import { followApp, startedApp } from './app-state.ts'
import { getStartAddress } from './start-address.ts'
import { createStyleInsertion, findStyleSheet } from './style-insertion.ts'

test('an app opens at another page of its own, never at a stranger’s, which is reported once', () => {
  const records: LogRecord[] = []
  const stop = listenLogs(record => void records.push(record))
  const open = (goToURL: string) => getStartAddress(testManifest, { goToURL, theme: 'dark' })
  expect(open('https://app.test/quote?a=1')).toBe('https://app.test/quote?a=1')
  for (const path of ['a', 'b']) {
    expect(open(`https://evil.test/${path}`)).toBe('https://app.test/start?theme=dark')
  }
  expect(open('javascript:alert(1)')).toBe('https://app.test/start?theme=dark')
  stop()
  expect(records).toMatchObject([
    { type: 'kova-app/domain-check', data: { origin: 'https://evil.test', outcome: 'blocked' } },
    { type: 'kova-app/domain-check', data: { origin: 'javascript:' } },
  ])
})

test('an address tells no account id that holds a public key', () => {
  const bitcoin = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
  const ether = makeTestAccount('0xSender')
  const state = { accounts: [bitcoin, ether] } as RendererState
  const networks = [{ currency: 'ethereum', chainID: 1 }]
  const dapp = { provider: 'evm', networks, pelloApp: 'Ethereum' } as const
  const asked = { a: bitcoin.id, b: ether.id, amount: 1, list: ['a'], returnTo: '/swap' }
  expect(toAppInputs(asked, testManifest, state)).toEqual({
    a: getAccountAlias(bitcoin.id),
    b: getAccountAlias(ether.id),
    amount: 1,
  })
  expect(toAppInputs(asked, { ...testManifest, dapp }, state)).toMatchObject({
    a: getAccountAlias(bitcoin.id),
    b: ether.id,
  })
})

test('each page gets its style sheet once, and again after a failure', async () => {
  expect(findStyleSheet('swap-kova-app-demo', { isEmbedded: true })).toBeUndefined()
  expect(findStyleSheet('swap-kova-app-demo', { isEmbedded: 'true' })).toBeDefined()
  const insert = vi.fn(async () => {}).mockRejectedValueOnce(new Error('gone'))
  const follow = createStyleInsertion(insert)
  const types = ['dom-ready', 'loading-finished', 'loading-started', 'dom-ready'] as const
  const counts: number[] = []
  for (const type of [...types, 'loading-finished' as const]) {
    follow({ type })
    await Promise.resolve()
    await Promise.resolve()
    counts.push(insert.mock.calls.length)
  }
  expect(counts).toEqual([1, 2, 2, 3, 3])
})

test('an app is there although one of its pictures never comes', () => {
  expect(followApp(startedApp, { type: 'dom-ready' }).isReady).toBe(false) // the empty page before it
  const opened = followApp(startedApp, { type: 'navigated', url: 'https://app.test/' })
  expect(followApp(opened, { type: 'dom-ready' }).isReady).toBe(true)
})

test('what the browser shows in the place of a lost app is not the app', () => {
  const failed = followApp(startedApp, { type: 'failed', url: 'https://app.test/' })
  expect(followApp(failed, { type: 'loading-finished' })).toMatchObject({
    end: 'unavailable',
    isReady: false,
    url: 'https://app.test/',
  })
  expect(followApp(failed, { type: 'opened' })).toEqual(startedApp)
})
