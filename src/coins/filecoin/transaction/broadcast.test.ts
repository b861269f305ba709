import { expect, onTestFinished, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { isDisplaced } from './broadcast.ts'

/** The payment "p" has the number 2. Each message has a letter and a height; "!" is for failures. */
test.each([
  ['a1 b2', 'two others were made', false],
  ['a1 b2 c2', 'three others were made', true],
  ['a1 b2 p3 c4', 'it was made itself', false],
  ['a1 b2 b2', 'one is listed twice', false],
  ['a1 b2 c3<', 'the account was paid, too', false],
  ['a1 b2! c3', 'one has failed, and used its number', true],
  ['a1 b2 c2!', 'one has failed beside another with its number', false],
])('%s: %s, so that a payment is displaced: %s', async (sent, _what, expected) => {
  const txs = sent.split(' ').map(([hash, height, mark]) => ({
    ...{ hash, height: Number(height), from: mark === '<' ? 'f1friend' : 'f1own' },
    status: mark === '!' ? 33 : 'Ok',
  }))
  vi.stubGlobal('fetch', async () => Response.json({ txs }))
  setEnv('API_FILECOIN_ENDPOINT', 'https://explorer.example')
  onTestFinished(() => {
    vi.unstubAllGlobals()
    setEnv('API_FILECOIN_ENDPOINT', '')
  })
  const payment = { hash: 'p', sequence: 2n }
  expect(await isDisplaced(createCoinApiContext('filecoin'), 'f1own', payment)).toBe(expected)
})
