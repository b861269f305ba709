import { type RefObject, useLayoutEffect, useState } from 'react'

/**
 * The `tabIndex` of an area that scrolls. Without anything to press inside, the area itself must
 * take the focus, or the keyboard cannot scroll it.
 */
export function useScrollStop(ref: RefObject<HTMLElement | null> | undefined): 0 | undefined {
  const [isStop, setStop] = useState(false)
  useLayoutEffect(() => {
    const area = ref?.current
    if (!area) return
    const measure = () => setStop(overflows(area) && !area.querySelector(pressable))
    const sizes = new ResizeObserver(measure)
    const follow = () => {
      for (const element of [area, ...area.children]) sizes.observe(element)
    }
    follow()
    const contents = new MutationObserver(follow)
    contents.observe(area, { childList: true })
    return () => {
      sizes.disconnect()
      contents.disconnect()
    }
  }, [ref])
  return isStop ? 0 : undefined
}

const pressable = 'a[href], button:enabled, input:enabled, select, textarea, [tabindex="0"]'

const overflows = ({ scrollHeight, clientHeight, scrollWidth, clientWidth }: HTMLElement) =>
  scrollHeight > clientHeight || scrollWidth > clientWidth
