import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { SlideDots } from '#renderer/engagement/slides/pagination-dots.tsx'
import { Slides } from '#renderer/engagement/slides/slides.tsx'
import { useSlidesContext } from '#renderer/engagement/slides/slides-context.ts'
import type { Tour, TourSlide } from './tour.ts'
import { createTourAnalytics } from './tour-analytics.ts'
import { TourPicture } from './tour-picture.tsx'

type Props = { tour: Tour; isOpen: boolean; onClose(isCompleted: boolean): void }

/** A few slides, one after the other. */
export function TourDialog({ tour, isOpen, onClose }: Props) {
  const [index, setIndex] = useState(0)
  const events = createTourAnalytics(tour)

  const shown = useEffectEvent((index: number) => events.trackStep(index))
  useEffect(() => {
    if (isOpen) shown(index)
  }, [isOpen, index])

  function close(isCompleted: boolean) {
    if (isCompleted) events.trackCompleted(index)
    else events.trackDismissed(index)
    setIndex(0)
    onClose(isCompleted)
  }

  return (
    <Dialog open={isOpen} onOpenChange={() => close(false)}>
      <DialogContent aria-describedby={undefined} data-testid={tour.id}>
        <DialogHeader onClose={() => close(false)} />
        <Slides onSlideChange={setIndex}>
          <Slides.Content>
            {tour.slides.map(slide => (
              <Slides.Content.Item key={slide.texts}>
                <TourSlideContent {...slide} />
              </Slides.Content.Item>
            ))}
          </Slides.Content>
          <Slides.ProgressIndicator className="pt-24">
            <SlideDots />
          </Slides.ProgressIndicator>
          <Slides.Footer className="px-24 pt-24">
            <NextButton
              onContinue={() => events.trackContinueClick(index)}
              onComplete={() => close(true)}
            />
          </Slides.Footer>
        </Slides>
      </DialogContent>
    </Dialog>
  )
}

function TourSlideContent({ texts, icons }: TourSlide) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-24 px-24 text-center">
      <TourPicture icons={icons} />
      <div className="flex flex-col gap-8">
        <DialogTitle className="heading-4-semi-bold">{t(`${texts}.title`)}</DialogTitle>
        <p className="body-1 text-muted">{t(`${texts}.description`)}</p>
      </div>
    </div>
  )
}

function NextButton({ onContinue, onComplete }: { onContinue(): void; onComplete(): void }) {
  const { t } = useTranslation()
  const { currentIndex, totalSlides, goToNext } = useSlidesContext()
  const isLast = currentIndex === totalSlides - 1
  const step = isLast ? 'done' : currentIndex === 0 ? 'start' : 'next'
  return (
    <ActionButton
      isFull
      size="lg"
      onClick={() => {
        if (isLast) return onComplete()
        onContinue()
        goToNext()
      }}
    >
      {t(`tour.cta.${step}`)}
    </ActionButton>
  )
}
