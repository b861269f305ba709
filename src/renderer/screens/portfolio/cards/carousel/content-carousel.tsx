import { Children, type ReactNode, Suspense } from 'react'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import type { CarouselProps } from './carousel.tsx'

// Most starts have no cards to show.
const Carousel = lazyPart(() => import('./carousel.tsx'))

type Props = Omit<CarouselProps, 'slides'> & {
  /** One slide each. */
  children: ReactNode
}

export function ContentCarousel({ children, ...props }: Props) {
  const slides = Children.toArray(children)
  return (
    slides.length > 0 && (
      <Suspense>
        <Carousel {...props} slides={slides} />
      </Suspense>
    )
  )
}
