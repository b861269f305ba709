import { expect, test, vi } from 'vitest'
import { createDeepLinks } from './deep-links.ts'
import { openExternal } from './external-links.ts'

test('only harmless kinds of addresses reach the system', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const open = vi.fn(async () => undefined)
  const refused = ['file:///etc/passwd', 'javascript:alert(1)', '--help', 'smb://host/share']
  const opened = ['https://example.org/a', 'mailto:help@example.org', 'talisowallet://portfolio']
  for (const url of [...refused, ...opened]) await openExternal(url, open)
  expect(open.mock.calls.flat()).toEqual(opened)
  expect(warn.mock.calls.flat()).toEqual(
    refused.map(url => `Blocked potentially unsafe URL: ${url}`),
  )
})

test.each([
  [
    'mailto:a@b.test?attach=/home/me/.ssh/id&subject=A%20%26%20B&Attachment=/etc/passwd',
    'mailto:a@b.test?subject=A%20%26%20B',
  ],
  ['mailto:?body=Hello%0Ayou&cc=c@d.test', 'mailto:?body=Hello%0Ayou'],
  ['mailto:a%3Fattach=x@b.test', 'mailto:a%3Fattach=x@b.test'],
])('a mail attaches nothing: %s', async (url, expected) => {
  const open = vi.fn(async () => undefined)
  await openExternal(url, open)
  expect(open).toHaveBeenCalledWith(expected)
})

test('a link that started the application waits for the page', () => {
  const send = vi.fn()
  const links = createDeepLinks(send)
  links.openFromArguments(['--flag', '/path', 'https://example.org', 'talisokova://swap'])
  expect(send).not.toHaveBeenCalled()
  links.setPageReady(true)
  links.open('talisowallet://earn')
  links.setPageReady(true)
  expect(send.mock.calls.flat()).toEqual(['talisokova://swap', 'talisowallet://earn'])
})
