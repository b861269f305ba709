import type { Protocol } from 'devtools-protocol'

export type FollowLink = (event: Pick<Protocol.Page.WindowOpenEvent, 'url' | 'userGesture'>) => void

/** Milliseconds. The browser may tell of one click twice, too. */
const PAUSE = 1000

/**
 * Embedded apps open no windows: their links go to the user's own browser, when the user has clicked.
 * An app must not fill the screen, nor start other programs.
 */
export function createLinkGate(openLink: (url: string) => void): FollowLink {
  let last = Number.NEGATIVE_INFINITY
  return ({ url, userGesture }) => {
    const now = performance.now()
    if (!userGesture || now - last < PAUSE || !/^(https?|mailto):/i.test(url)) return
    last = now
    openLink(url)
  }
}
