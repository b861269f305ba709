import { useRef } from 'react'

/** Gives the focus back when a dialog closes, also to an embedded app, which a dialog cannot see. */
export function useDialogFocusRestore() {
  const focusedBefore = useRef<HTMLElement>(undefined)

  function onOpenAutoFocus() {
    const { activeElement, body } = document
    focusedBefore.current =
      activeElement instanceof HTMLElement && activeElement !== body ? activeElement : undefined
  }

  function onCloseAutoFocus(event: Event) {
    event.preventDefault()
    const dialog = event.target instanceof Element ? event.target : undefined
    const before = focusedBefore.current
    focusedBefore.current = undefined
    // By then the dialog has let go of the focus.
    requestAnimationFrame(() => {
      if (!isFocusLost(dialog)) return
      const target = before?.isConnected ? before : findLastWebView(dialog)
      target?.focus()
    })
  }

  return { onOpenAutoFocus, onCloseAutoFocus }
}

function isFocusLost(dialog: Element | undefined): boolean {
  const { activeElement, body } = document
  return !activeElement || activeElement === body || !!dialog?.contains(activeElement)
}

function findLastWebView(dialog: Element | undefined): HTMLElement | undefined {
  return [...document.querySelectorAll<HTMLElement>('iframe[data-web-view]')].findLast(
    view => !dialog?.contains(view),
  )
}
