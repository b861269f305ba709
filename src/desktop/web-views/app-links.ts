import type { Protocol } from 'devtools-protocol'

/** Milliseconds. */
const PAUSE = 1000

/**
 * Embedded apps open no windows: their links go to the user's own browser, when the user has clicked.
 * An app must not fill the screen, nor start other programs.
 */
export function createLinkGate(
  openLink: (url: string) => void,
): (event: Pick<Protocol.Page.WindowOpenEvent, 'url' | 'userGesture'>) => void {
  let last = Number.NEGATIVE_INFINITY
  return ({ url, userGesture }) => {
    const now = performance.now()
    if (!userGesture || now - last < PAUSE || !/^(https?|mailto):/i.test(url)) return
    last = now
    openLink(url)
  }
}
