import type { PageIpc } from '../page-ipc.ts'

/** Runs in the wallet's page as text. A pinch on a touchpad reaches the page as a wheel with "ctrl". */
export function limitZoom(ipc: PageIpc): void {
  let limits = { minimum: 0, maximum: Number.POSITIVE_INFINITY }
  ipc.on('window:zoom-limits', (minimum, maximum) => {
    limits = { minimum: Number(minimum), maximum: Number(maximum) }
  })
  const guard = (event: WheelEvent) => {
    const scale = visualViewport?.scale ?? 1
    const isBeyond = event.deltaY < 0 ? scale >= limits.maximum : scale <= limits.minimum
    if (event.ctrlKey && isBeyond) event.preventDefault()
  }
  addEventListener('wheel', guard, { passive: false })
}
