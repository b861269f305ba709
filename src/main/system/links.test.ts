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
