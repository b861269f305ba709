import type { Protocol } from 'devtools-protocol'
import type { CdpConnection } from '../browser/cdp-connection.ts'

/** Milliseconds. The browser ends after 30 s what outlives its page. */
const LONGEST_LIFE = 35_000

/** What can outlive its page. */
const outliving: Protocol.Fetch.RequestPattern[] = (['XHR', 'Fetch', 'Ping', 'Other'] as const).map(
  resourceType => ({ urlPattern: '*', resourceType }),
)
const nothing = [{ urlPattern: 'nothing:' }]

export type ClosedApps = {
  /** One that belongs to the app in `appFrame`, which is the first of them itself. */
  noteFrame(appFrame: string, frame: string): void
  /** Whatever the app has still on its way goes no further. */
  close(appFrame: string): void
}

/**
 * A request can outlive its page, and a page can send one as it ends. When the next app is open by then, it
 * could reach that app's server with that app's cookies, also by a redirect.
 */
export async function createClosedApps({ browser, session }: CdpConnection): Promise<ClosedApps> {
  // Of its own, because a session has one list of patterns, and the browser's serves the wallet's page.
  const { sessionId } = await browser.send('Target.attachToBrowserTarget')
  const requests = session(sessionId)
  const open = new Map<string, Set<string>>()
  const closed = new Set<Set<string>>()

  const watch = (patterns: Protocol.Fetch.RequestPattern[]) =>
    requests.send('Fetch.enable', { patterns })
  const settle = (work: Promise<unknown>) => void work.catch(() => undefined) // the browser has ended

  requests.on('Fetch.requestPaused', ({ requestId, frameId }) => {
    const isLate = [...closed].some(frames => frames.has(frameId))
    settle(
      isLate
        ? requests.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' })
        : requests.send('Fetch.continueRequest', { requestId }),
    )
  })
  // Only requests that begin after this can be stopped later.
  await watch(nothing)

  return {
    noteFrame(appFrame, frame) {
      open.set(appFrame, (open.get(appFrame) ?? new Set()).add(frame))
      // It opens again, as after a crash.
      for (const frames of closed) frames.delete(frame)
    },
    close(appFrame) {
      const frames = open.get(appFrame)
      if (!frames) return
      open.delete(appFrame)
      closed.add(frames)
      settle(watch(outliving))
      setTimeout(() => {
        closed.delete(frames)
        if (closed.size === 0) settle(watch(nothing))
      }, LONGEST_LIFE).unref()
    },
  }
}
