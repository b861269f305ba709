import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { findAccountByRouteId, getAccountUrl } from './account-paths.ts'
import { getAssetOrMarketPath, isAssetOrMarketPath } from './asset-paths.ts'
import { getSafeBackPath, makeBackPathState } from './back-path.ts'

it.each([
  ['/market', '/market'],
  ['/assets?category=stocks&x=a?b#top', '/assets?category=stocks&x=a?b'],
  ['/market#top?no=query', '/market'],
  ['/market/../settings', undefined],
  ['https://example.org', undefined],
  ['/cryptos', undefined],
  ['/cryptos/all?x', undefined],
  ['/cryptosaurus', '/cryptosaurus'],
  [7, undefined],
])('goes back to %o as %o', (address, path) => {
  const { state } = makeBackPathState('historyBackPath', address as string)
  expect(getSafeBackPath(state, 'historyBackPath', ['/cryptos'])).toBe(path)
})

it.each([
  ['usd coin', '/asset/usd%20coin'],
  ['usd%20coin', '/asset/usd%20coin'],
  ['100%', '/asset/100%25'],
])('leads to the asset %s', (id, path) => {
  expect(getAssetOrMarketPath(id, true)).toBe(path)
  expect(isAssetOrMarketPath(path)).toBe(true)
})

it.each(['/assets', '/asset/', '/market', '/marketing/x'])('%s shows no asset', path => {
  expect(isAssetOrMarketPath(path)).toBe(false)
})

it('finds accounts by the ids that routes carry', () => {
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  expect(getAccountUrl(account.id)).toMatch(/^\/account\/[0-9a-f-]{36}$/)
  expect(getAccountUrl(token.id, account.id)).toMatch(
    new RegExp(`^${getAccountUrl(account.id)}/[0-9a-f-]{36}$`),
  )
  expect(() => getAccountUrl('nonsense')).toThrow()

  const decoded = decodeURIComponent(token.id)
    .replace('~!dash!~', '-')
    .replace('~!underscore!~', '_')
  expect(decoded).not.toBe(token.id)
  expect(findAccountByRouteId([account, token], decoded)).toBe(token)
})
