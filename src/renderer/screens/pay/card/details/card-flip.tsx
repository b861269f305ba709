import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { CARD_COLOR, FLIP_TIME, type RevealModel } from './use-reveal-digits.ts'

const side = 'absolute inset-0'

/** Turns the card over to the picture of its number. */
export const CardFlip = ({ reveal, children }: { reveal: RevealModel; children: ReactNode }) => (
  <div data-testid="card-flip" style={{ perspective: 1000 }}>
    <div
      data-testid="card-flip-face"
      className="relative h-[195px] transition-transform motion-reduce:transition-none"
      style={{
        transformStyle: 'preserve-3d',
        transitionDuration: `${FLIP_TIME}ms`,
        transform: reveal.isRevealed ? 'rotateY(180deg)' : undefined,
      }}
    >
      <div className={side} style={hiddenBack} inert={reveal.isRevealed}>
        {children}
      </div>
      <div
        className={side}
        style={{ ...hiddenBack, transform: 'rotateY(180deg)' }}
        inert={!reveal.isRevealed}
      >
        {reveal.imageUrl && <CardDigitsImage {...reveal} imageUrl={reveal.imageUrl} />}
      </div>
    </div>
  </div>
)

const hiddenBack = { backfaceVisibility: 'hidden' } as const

type ImageProps = Pick<RevealModel, 'onImageLoad' | 'onImageError'> & { imageUrl: string }

function CardDigitsImage({ imageUrl, onImageLoad, onImageError }: ImageProps) {
  const { t } = useTranslation()
  return (
    <div
      className="flex h-[195px] items-center justify-center overflow-hidden rounded-xl border border-muted-subtle"
      style={{ background: CARD_COLOR }}
    >
      <img
        src={imageUrl}
        width={343}
        height={193}
        alt={t('payTab.card.numbers.imageAlt')}
        decoding="async"
        referrerPolicy="no-referrer"
        draggable={false}
        className="max-w-full object-contain"
        onLoad={onImageLoad}
        onError={onImageError}
      />
    </div>
  )
}
