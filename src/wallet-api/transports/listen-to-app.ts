/** A second. */
const MOST_MESSAGES = 500
/** In characters. */
const LONGEST_TEXT = 2 ** 20
/** In characters a second: reading long texts takes the wallet's time, so they would stay few. */
const MOST_TEXT = 4 * LONGEST_TEXT

export type AppListener = {
  /** A text of the page in the frame, where that page is from, and the way to answer it. */
  receive(text: string, origin: string, answer: (text: string) => void): void
  /** The app sent too much, and its frame was removed. A new one needs a new element. */
  silenced(): void
}

/**
 * Listens to what the app in this frame posts to the wallet's page, until the returned function is
 * called. Start before the frame loads, and go on as long as it is there: a flood, also one from frames
 * inside it, would freeze the wallet.
 */
export function listenToApp(frame: HTMLIFrameElement, app: AppListener): () => void {
  let hasSpoken = false
  let second = 0
  let count = 0
  let length = 0
  // A busy wallet handles few messages a second while ever more wait, so a new count begins only once
  // those that waited at the last one's beginning are through. What it posts to itself comes after them.
  let isBehind = false
  const { port1, port2 } = new MessageChannel()
  port2.onmessage = () => {
    isBehind = false
  }

  const listen = ({ source, origin, data }: MessageEvent) => {
    // A frame that is gone by now has no source any more, but its messages take as long. Until this app
    // speaks, they are of one before it: the wallet's script has the first word in each page.
    if (source ? !isInside(frame, source) : !hasSpoken) return
    hasSpoken = true
    const now = Math.floor(performance.now() / 1000)
    if (now !== second && !isBehind) {
      count = length = 0
      second = now
      isBehind = true
      port1.postMessage(null)
    }
    const size = typeof data === 'string' ? data.length : 0
    count++
    length += size
    if (count > MOST_MESSAGES || size > LONGEST_TEXT || length > MOST_TEXT) {
      stop()
      frame.remove()
      app.silenced()
      return
    }
    const page = frame.contentWindow
    if (!page || source !== page || typeof data !== 'string') return
    // Never to just anyone ("*"): another page may stand there by now.
    app.receive(data, origin, answer => page.postMessage(answer, origin))
  }

  const stop = () => {
    window.removeEventListener('message', listen)
    port2.close()
  }
  window.addEventListener('message', listen)
  return stop
}

function isInside({ contentWindow }: HTMLIFrameElement, source: MessageEventSource): boolean {
  let page = 'parent' in source ? source : null
  while (page && page !== contentWindow) page = page.parent === page ? null : page.parent
  return page !== null
}
