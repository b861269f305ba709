import Autoplay from 'embla-carousel-autoplay'
import useEmblaCarousel from 'embla-carousel-react'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'

export type CarouselOptions = {
  /** In milliseconds: how long it rests at first, and then on each slide. 0 waits for the user. */
  initialDelay?: number
  autoPlay?: number
  /** The user went on, or back. */
  onNext?: (() => void) | undefined
  onPrev?: (() => void) | undefined
}

/** Turns in a circle: by the arrows, by hand, and by itself. */
export function useCarousel({ initialDelay = 0, autoPlay = 0, onNext, onPrev }: CarouselOptions) {
  const drag = useRef(0)
  const [index, setIndex] = useState(0)
  const plugins = useMemo(
    () =>
      autoPlay > 0
        ? [
            Autoplay({
              delay: autoPlay,
              playOnInit: false,
              stopOnInteraction: false,
              stopOnMouseEnter: true,
            }),
          ]
        : [],
    [autoPlay],
  )
  const [viewport, carousel] = useEmblaCarousel(
    {
      loop: true,
      watchDrag(_, event) {
        drag.current = 0
        if (event instanceof MouseEvent) measureDrag(event.clientX, by => (drag.current = by))
        return true
      },
    },
    plugins,
  )

  const follow = useEffectEvent(() => {
    setIndex(carousel?.selectedScrollSnap() ?? 0)
    if (drag.current > 0) onPrev?.()
    if (drag.current < 0) onNext?.()
    drag.current = 0
  })
  useEffect(() => {
    carousel
      ?.on('select', () => follow())
      .on('reInit', () => follow())
      // Of a drag that was too short, nothing may be left for the next slide.
      .on('pointerUp', () => (drag.current = 0))
  }, [carousel])

  useEffect(() => {
    if (!carousel || autoPlay <= 0) return
    const start = setTimeout(() => carousel.plugins().autoplay?.play(), initialDelay)
    return () => clearTimeout(start)
  }, [carousel, autoPlay, initialDelay])

  return {
    viewport,
    index,
    goBack() {
      carousel?.scrollPrev()
      onPrev?.()
    },
    goOn() {
      carousel?.scrollNext()
      onNext?.()
    },
  }
}

/** In pixels, to the right. It is known before the carousel itself hears of the end. */
function measureDrag(from: number, onEnd: (distance: number) => void): void {
  const end = ({ clientX }: MouseEvent) => onEnd(clientX - from)
  document.addEventListener('mouseup', end, { capture: true, once: true })
}
