// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { localizeUrl } from './localized-url.ts'
import { LinkingProvider, useOpenLink } from './use-links.tsx'

const sites = {
  web: 'https://maker.test',
  shop: 'https://shop.maker.test',
  support: 'https://support.maker.test',
}

test.each([
  ['https://maker.test/start?a=1', 'zh', 'https://maker.test/zh-hans/start?a=1'],
  ['https://support.maker.test/article/1', 'zh', 'https://support.maker.test/zh-cn/article/1'],
  ['https://maker.test', 'pt', 'https://maker.test/pt-br'],
  ['https://maker.test/start', 'en', 'https://maker.test/start'],
  ['https://maker.tester.com/', 'fr', 'https://maker.tester.com/'],
])('%s in %s', (url, language, expected) => {
  expect(localizeUrl(url, language, sites)).toBe(expected)
})

test('opens only safe links and reports no more than the origin of a sensitive one', () => {
  const linking = { openExternal: vi.fn().mockRejectedValue(new Error()), onLinkOpened: vi.fn() }
  const { result } = renderHook(() => useOpenLink(), {
    wrapper: ({ children }) => <LinkingProvider linking={linking}>{children}</LinkingProvider>,
  })
  const open = result.current
  open('https://a.test/path?token=1', { sensitive: true })
  expect(linking.onLinkOpened).toHaveBeenCalledWith('https://a.test')
  expect(() => open('file:///etc/passwd')).toThrow('"file:"')
  expect(() => open('nowhere')).toThrow('Invalid URL: nowhere')
  expect(linking.openExternal.mock.calls).toEqual([['https://a.test/path?token=1']])
})
