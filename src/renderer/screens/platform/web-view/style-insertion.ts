import type { WebViewEvent } from '#bridge-scripts/ipc-channels.ts'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'

/** The page stands on the wallet's own ground, without a second scroll bar. */
const FRAMELESS = 'html { scrollbar-width: none } html, body { background: transparent }'

export function findStyleSheet(manifestId: string, inputs: AppInputs = {}): string | undefined {
  const isEmbeddedSwap = inputs.isEmbedded === 'true' && manifestId.startsWith('swap-kova-app')
  return isEmbeddedSwap || manifestId === 'refer-a-friend' ? FRAMELESS : undefined
}

/** Gives each page of an app the style sheet once. A failure is tried again at the next event. */
export function createStyleInsertion(insert: () => Promise<unknown>) {
  let current: object | undefined
  return ({ type }: Pick<WebViewEvent, 'type'>): void => {
    if (type === 'loading-started') current = undefined
    if ((type !== 'dom-ready' && type !== 'loading-finished') || current) return
    const attempt = {}
    current = attempt
    insert().catch(() => {
      if (current === attempt) current = undefined
    })
  }
}
