import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { ChevronLeft, ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { CarouselDots } from './carousel-dots.tsx'
import { type CarouselOptions, useCarousel } from './use-carousel.ts'

export type CarouselProps = CarouselOptions & {
  slides: ReactNode[]
  /** "content-card" has no arrows, and reports no movements. */
  variant?: 'default' | 'content-card'
}

export default function Carousel({
  slides,
  variant = 'default',
  onNext,
  onPrev,
  ...timing
}: CarouselProps) {
  const { t } = useTranslation()
  const hasArrows = variant === 'default'
  const carousel = useCarousel(hasArrows ? { ...timing, onNext, onPrev } : timing)
  const arrow = { type: 'button', iconType: 'stroked', size: 16 } as const
  return (
    <div className="flex flex-col gap-8">
      <div ref={carousel.viewport} className="overflow-hidden rounded-md">
        <div className="flex *:min-w-0 *:shrink-0 *:grow-0 *:basis-full">
          {slides.map((slide, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the slide inside has its own key
            <div key={index} inert={index !== carousel.index}>
              {slide}
            </div>
          ))}
        </div>
      </div>
      {slides.length > 1 && (
        <div className="flex items-center justify-center gap-12">
          {hasArrows && (
            <InteractiveIcon
              {...arrow}
              icon={ChevronLeft}
              aria-label={t('common.scrollLeft')}
              onClick={carousel.goBack}
            />
          )}
          <CarouselDots count={slides.length} index={carousel.index} />
          {hasArrows && (
            <InteractiveIcon
              {...arrow}
              icon={ChevronRight}
              aria-label={t('common.scrollRight')}
              onClick={carousel.goOn}
            />
          )}
        </div>
      )}
    </div>
  )
}
