import type { CdpSession } from './cdp-connection.ts'

let isWanted = false

/** The wallet's own way to them. They show its page too, not only the frame that is asked for. */
export async function openDevTools(browser: CdpSession, targetId: string): Promise<void> {
  // Newer than the types of the protocol.
  const send = browser.send as (method: string, target: object) => Promise<unknown>
  isWanted = true
  try {
    await send('Target.openDevTools', { targetId })
  } finally {
    isWanted = false
  }
}

/** Closes those that a key opens: they read all that the page holds, also while it is locked. */
export function refuseDevTools(browser: CdpSession): void {
  browser.on('Target.targetCreated', ({ targetInfo: { targetId, url } }) => {
    if (isWanted || !url.startsWith('devtools:')) return
    browser.send('Target.closeTarget', { targetId }).catch(() => undefined)
  })
}
