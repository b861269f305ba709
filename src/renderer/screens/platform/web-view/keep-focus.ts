const FIELDS = 'input, textarea, [contenteditable]'

/**
 * An app can take the focus by itself, and with it what the user types into a field of the wallet.
 * While a field has the focus, the app therefore gets no clicks, as with an open menu: the first one
 * leaves the field. So it is never the user who has gone to the app, but with Tab, and the field gets
 * the focus back. An app that takes it again is not drawn until the user has left the field: nothing
 * else stops it. Gives the end of this.
 */
export function keepFocusFrom(frame: HTMLIFrameElement): () => void {
  let field: HTMLElement | undefined
  let lastKey = ''
  let hasTakenOnce = false
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }

  const enter = (next: HTMLElement) => {
    field = next
    frame.style.pointerEvents = 'none'
  }
  const leave = () => {
    field = undefined
    hasTakenOnce = false
    frame.hidden = false
    frame.style.pointerEvents = ''
  }

  addEventListener(
    'focusin',
    ({ target }) => {
      lastKey = '' // it has led here
      if (target === field) return
      leave()
      if (target instanceof HTMLElement && target.matches(FIELDS)) enter(target)
    },
    options,
  )
  addEventListener(
    'keydown',
    ({ key }) => {
      lastKey = key
    },
    options,
  )
  addEventListener('pointerdown', event => isAbove(event, frame) && leave(), options)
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
      const isGone = !field.isConnected || field.closest('[inert]')
      if (lastKey === 'Tab' || isGone) return leave()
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

function isAbove({ clientX: x, clientY: y }: PointerEvent, frame: HTMLIFrameElement): boolean {
  const { left, right, top, bottom } = frame.getBoundingClientRect()
  return left < x && x < right && top < y && y < bottom
}
