import { useState } from 'react'

/** Whether a page is shown as a phone would, and how wide. */
export function useMobileView() {
  const [mobileView, setMobileView] = useState({ display: false, width: 355 })
  return { mobileView, setMobileView }
}
