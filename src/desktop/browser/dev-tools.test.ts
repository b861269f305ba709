import { expect, test } from 'vitest'
import type { CdpSession } from './cdp-connection.ts'
import { openDevTools, refuseDevTools } from './dev-tools.ts'

test('only the wallet itself opens the developer tools', async () => {
  let created = (_: { targetInfo: { targetId: string; url: string } }) => {}
  const closed: string[] = []
  const open = (targetId: string, url = 'devtools://devtools/bundled/devtools_app.html') =>
    created({ targetInfo: { targetId, url } })
  const browser = {
    on: (_: string, listener: typeof created) => {
      created = listener
    },
    send: async (method: string, { targetId }: { targetId: string }) => {
      if (method === 'Target.openDevTools') open('wanted')
      else closed.push(targetId)
    },
  } as object as CdpSession

  refuseDevTools(browser)
  await openDevTools(browser, 'frame')
  open('page', 'https://wallet.test/')
  open('by a key')
  expect(closed).toEqual(['by a key'])
})
