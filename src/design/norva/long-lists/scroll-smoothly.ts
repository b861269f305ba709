import { elementScroll, type Virtualizer } from '@tanstack/react-virtual'

const DURATION = 100

type List = Virtualizer<HTMLDivElement, Element>
type ScrollOptions = Parameters<typeof elementScroll>[1]

/** The browser's own smooth scrolling takes longer the longer the way is. */
export function scrollSmoothly(offset: number, options: ScrollOptions, list: List): void {
  const { scrollElement } = list
  if (options.behavior !== 'smooth' || !scrollElement) {
    elementScroll(offset, options, list)
    return
  }
  const from = scrollElement.scrollTop
  const begin = performance.now()
  const step = () => {
    const progress = Math.min(1, (performance.now() - begin) / DURATION)
    elementScroll(from + (offset - from) * easeInOut(progress), {}, list)
    if (progress < 1) requestAnimationFrame(step)
  }
  requestAnimationFrame(step)
}

function easeInOut(progress: number): number {
  return progress < 0.5 ? 4 * progress ** 3 : 1 - (2 - 2 * progress) ** 3 / 2
}
