const FIELDS = 'input, textarea, [contenteditable]'
/** Milliseconds between two keys: who typed just now did not click in the app. */
const TYPING_PAUSE = 500

/**
 * An app can take the focus by itself, and with it what the user types into a field of the wallet.
 * The field then gets it back. An app that takes it again is not drawn until the user has left the
 * field: nothing else stops it. Gives the end of this.
 */
export function keepFocusFrom(frame: HTMLIFrameElement): () => void {
  let field: HTMLElement | undefined
  let lastKey = { name: '', time: 0 }
  let hasTakenOnce = false
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }

  const leave = () => {
    field = undefined
    hasTakenOnce = false
    frame.hidden = false
  }
  const isUserInFrame = () => {
    const { name, time } = lastKey
    const isTyping = performance.now() - time < TYPING_PAUSE
    return isTyping ? name === 'Tab' : frame.matches(':hover')
  }

  addEventListener(
    'focusin',
    ({ target }) => {
      if (target === field) return
      leave()
      if (target instanceof HTMLElement && target.matches(FIELDS)) field = target
    },
    options,
  )
  addEventListener(
    'keydown',
    ({ key }) => {
      lastKey = { name: key, time: performance.now() }
    },
    options,
  )
  // Where the focus has gone is known only after this.
  addEventListener(
    'focusout',
    () => setTimeout(() => document.activeElement === document.body && leave()),
    options,
  )
  addEventListener(
    'blur',
    ({ target }) => {
      if (target !== window || document.activeElement !== frame || !field) return
      // The field of a dialog that has closed leaves the focus to the app.
      if (isUserInFrame() || !field.isConnected) return leave()
      const stolenFrom = field
      // During this event, the browser would not take it.
      setTimeout(() => stolenFrom.focus())
      frame.hidden = hasTakenOnce
      hasTakenOnce = true
    },
    options,
  )
  return () => listening.abort()
}
