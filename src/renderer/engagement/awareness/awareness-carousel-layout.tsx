import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SlideDots } from '#renderer/engagement/slides/pagination-dots.tsx'
import { Slides } from '#renderer/engagement/slides/slides.tsx'
import { useSlidesContext } from '#renderer/engagement/slides/slides-context.ts'
import { AwarenessClampedText } from './awareness-clamped-text.tsx'
import type { AwarenessCarouselSlide } from './awareness-content.ts'
import { AwarenessPicture } from './awareness-picture.tsx'

type Props = {
  slides: AwarenessCarouselSlide[]
  onSlidePrimaryClick(slide: AwarenessCarouselSlide): void
  onSlideChange(index: number): void
  onContinueClick(index: number, isLast: boolean): void
  onCompleteClose(): void
}

export function AwarenessCarouselLayout({ slides, onSlideChange, ...actions }: Props) {
  return (
    <Slides onSlideChange={onSlideChange}>
      <Slides.Content>
        {slides.map((slide, index) => (
          <Slides.Content.Item key={`${slide.title}-carousel-slide-${index.toString()}`}>
            <div className="flex animate-fade-in flex-col gap-24 px-24 text-center motion-reduce:animate-none">
              <AwarenessPicture {...slide} />
              <div className="flex flex-col gap-8">
                <AwarenessClampedText
                  text={slide.title}
                  maxLines={2}
                  className="heading-4-semi-bold"
                />
                <AwarenessClampedText
                  text={slide.subtitle}
                  maxLines={3}
                  className="body-1 text-muted"
                />
              </div>
            </div>
          </Slides.Content.Item>
        ))}
      </Slides.Content>
      <Slides.ProgressIndicator className="pt-24">
        <SlideDots />
      </Slides.ProgressIndicator>
      <Slides.Footer className="px-24 pt-24">
        <Buttons slides={slides} {...actions} />
      </Slides.Footer>
    </Slides>
  )
}

function Buttons(props: Omit<Props, 'onSlideChange'>) {
  const { slides, onSlidePrimaryClick, onContinueClick, onCompleteClose } = props
  const { t } = useTranslation()
  const { currentIndex, totalSlides, goToNext } = useSlidesContext()
  const slide = slides[currentIndex]
  const isLast = currentIndex === totalSlides - 1
  return (
    <div className="flex flex-col gap-12">
      {slide?.primaryButtonLabel && slide.primaryButtonLink && (
        <ActionButton
          isFull
          size="lg"
          data-testid="generic-awareness-modal-primary-button"
          onClick={() => onSlidePrimaryClick(slide)}
        >
          {slide.primaryButtonLabel}
        </ActionButton>
      )}
      <ActionButton
        isFull
        size="lg"
        appearance="gray"
        data-testid="generic-awareness-modal-continue-button"
        onClick={() => {
          onContinueClick(currentIndex, isLast)
          if (isLast) onCompleteClose()
          else goToNext()
        }}
      >
        {slide?.navigationButtonLabel || t(isLast ? 'common.close' : 'common.continue')}
      </ActionButton>
    </div>
  )
}
