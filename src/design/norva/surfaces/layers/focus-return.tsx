import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Stands inside a layer for as long as that is open. At its end the focus goes back to where it was
 * before, unless another layer has taken it by then.
 */
export function FocusReturn({ isWanted = true }: { isWanted?: boolean | undefined }): null {
  // The first drawing comes before anything in the layer can take the focus.
  const [opener] = useState(() => document.activeElement)
  const giveBack = useEffectEvent(() => {
    if (!isWanted || !(opener instanceof HTMLElement)) return
    setTimeout(() => isFocusFree() && opener.focus({ preventScroll: true }))
  })
  useEffect(() => () => giveBack(), [])
  return null
}

function isFocusFree(): boolean {
  const focused = document.activeElement
  return !focused || focused === document.body || Boolean(focused.closest('[inert]'))
}
