import type { CdpConnection } from '../browser/cdp-connection.ts'
import type { WebViewRules } from '../web-view.ts'

/** Reports the windows that embedded apps open to the rules of the app that opened them. */
export function trackOpenedWindows(
  { browser }: CdpConnection,
  findRules: (openerFrameId: string) => Promise<WebViewRules | undefined>,
): void {
  const urls = new Map<string, string>()
  const closings = new Map<string, () => void>()

  browser.on(
    'Target.targetCreated',
    async ({ targetInfo: { targetId, type, url, openerFrameId } }) => {
      if (type !== 'page' || !openerFrameId) return
      urls.set(targetId, url)
      const closed = new Promise<void>(resolve => closings.set(targetId, resolve))
      const rules = await findRules(openerFrameId)
      rules?.windowOpened?.({
        url: () => urls.get(targetId) ?? '',
        closed,
        close: async () => {
          if (closings.has(targetId)) await browser.send('Target.closeTarget', { targetId })
        },
      })
    },
  )
  browser.on('Target.targetInfoChanged', ({ targetInfo: { targetId, url } }) => {
    if (urls.has(targetId)) urls.set(targetId, url)
  })
  browser.on('Target.targetDestroyed', ({ targetId }) => {
    urls.delete(targetId)
    closings.get(targetId)?.()
    closings.delete(targetId)
  })
}
