import { expect, test } from 'vitest'
import { webviewGuard } from './web-view-guard.ts'

test.each([
  ['https://swap.example/quote?x=1', ['https://swap.example'], true],
  ['http://swap.example/', ['https://swap.example'], false],
  ['https://swap.example:8443/', ['https://swap.example'], false],
  ['https://swap.example.evil.test/', ['https://swap.example'], false],
  ['https://swap.example@evil.test/', ['https://swap.example'], false],
  ['https://a.b.swap.example/', ['https://*.swap.example'], true],
  ['https://swap.example/', ['https://*.swap.example'], false],
  ['https://evilswap.example/', ['https://*.swap.example'], false],
  ['https://any.test/', ['https://'], true],
  ['https://any.test/', ['https://*'], true],
  ['http://any.test/', ['https://', 'https://*', 'https://*.'], false],
  ['javascript:alert(1)', ['https://', 'javascript://'], false],
  ['file:///etc/passwd', ['file://'], false],
  ['not an address', ['https://*'], false],
  ['https://any.test/', [], false],
])('%s with %j: %j', (url, allowed, expected) => {
  expect(webviewGuard(url, allowed)).toBe(expected)
})
