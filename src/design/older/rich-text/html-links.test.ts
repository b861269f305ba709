// @vitest-environment jsdom
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { keepTrustedLink, parseHtmlLinks } from './html-links.ts'

const text = (content: string) => ({ type: 'text', content })
const link = (href: string, label: string) => ({ type: 'link', href, label })

test.each([
  ['', []],
  ['a <A HREF = x>b</A> c', [text('a '), link('x', 'b'), text(' c')]],
  [`<a class="y" href='x'>b</a><a href="z">d</a>`, [link('x', 'b'), link('z', 'd')]],
  ['<a href="">b</a> <a>c</a>', [text('<a href="">b</a>'), text(' '), text('<a>c</a>')]],
  ['<abbr>a</abbr> &amp; b', [text('<abbr>a</abbr> &amp; b')]],
  ['<a href="x">b</a> <a href="y">c', [link('x', 'b'), text(' <a href="y">c')]],
  ['<a href="x"', [text('<a href="x"')]],
])('%s', (html, segments) => {
  expect(parseHtmlLinks(html)).toEqual(segments)
})

test('finds the links that a browser finds', () => {
  const word = fc.stringMatching(/^[\w .:/?=-]*$/)
  const address = fc.webUrl()
  const piece = fc.oneof(
    word,
    fc.tuple(word, address).map(([label, href]) => `<a title="t" href="${href}">${label}</a>`),
  )
  fc.assert(
    fc.property(fc.array(piece), pieces => {
      const html = pieces.join('')
      const page = new DOMParser().parseFromString(html.replaceAll('&', '&amp;'), 'text/html')
      const expected = [...page.querySelectorAll('a')].map(anchor =>
        link(anchor.getAttribute('href') as string, anchor.textContent),
      )
      expect(parseHtmlLinks(html).filter(({ type }) => type === 'link')).toEqual(expected)
    }),
  )
})

test.each([
  ['https://wallet.test/a', true],
  ['http://STATUS.wallet.test', true],
  ['talisokova://wallet.test', false],
  ['javascript:alert(1)//wallet.test', false],
  ['https://mywallet.test', false],
  ['https://wallet.test@evil.test', false],
  ['/a', false],
])('a link to %s is kept: %s', (href, isKept) => {
  const segment = { type: 'link' as const, href, label: 'b' }
  expect(keepTrustedLink(segment, 'wallet.test')).toEqual(isKept ? segment : text('b'))
  expect(keepTrustedLink(segment, '')).toEqual(text('b'))
})
