import { useEffect, useEffectEvent, useState } from 'react'

/** Of the open layers, the uppermost last. */
const openLayers: HTMLElement[][] = []

/**
 * Stands inside a layer for as long as that is open. At its end the focus goes back to where it was
 * before, unless another layer has taken it by then. A layer that was opened out of another one, which
 * is gone by then, gives it back to what had opened that.
 */
export function FocusReturn({ isWanted = true }: { isWanted?: boolean | undefined }): null {
  // The first drawing comes before anything in the layer can take the focus.
  const [openers] = useState(() => [
    ...listOpeners(document.activeElement),
    ...(openLayers.at(-1) ?? []),
  ])
  const giveBack = useEffectEvent(() => {
    if (!isWanted) return
    setTimeout(() => {
      const opener = openers.find(element => element.isConnected && !element.closest('[inert]'))
      if (isFocusFree()) opener?.focus({ preventScroll: true })
    })
  })
  useEffect(() => {
    openLayers.push(openers)
    return () => {
      openLayers.splice(openLayers.indexOf(openers), 1)
      giveBack()
    }
  }, [openers])
  return null
}

/** An entry of a menu goes with it; then it is the menu's own button that opened the layer. */
function listOpeners(focused: Element | null): HTMLElement[] {
  const menu = focused?.closest('[role=menu][id], [role=dialog][id]')
  const menuButton = menu && document.querySelector(`[aria-controls="${menu.id}"]`)
  return [focused, menuButton].filter(element => element instanceof HTMLElement)
}

function isFocusFree(): boolean {
  const focused = document.activeElement
  return !focused || focused === document.body || Boolean(focused.closest('[inert]'))
}
