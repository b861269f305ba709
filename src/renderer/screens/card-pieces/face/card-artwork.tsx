import type { CSSProperties } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'

const cardGradient = 'linear-gradient(119.51deg, rgb(0, 0, 0) 0%, rgb(31, 31, 31) 100%)'
const fade = 'linear-gradient(to bottom, #000 26.42%, transparent 86.44%)'

/** Top, right, bottom and left edge. */
const halftones: CSSProperties[] = [
  {
    inset:
      'calc(30.57% - 0.39px) calc(56.91% + 0.14px) calc(-72.94% - 2.46px) calc(-37.03% - 1.74px)',
  },
  {
    inset:
      'calc(-55.44% - 2.11px) calc(-56.31% - 2.13px) calc(18.65% - 0.63px) calc(79.34% + 0.59px)',
  },
]

/** Dots that grow smaller towards the edge of a disc. */
const halftone: CSSProperties = {
  backgroundImage: 'radial-gradient(circle, rgb(255 255 255 / 0.45) 1.5px, transparent 2px)',
  backgroundSize: '9px 9px',
  maskImage: 'radial-gradient(closest-side, #000, transparent)',
}

const sizes = { md: 'h-[195px] w-full', lg: 'aspect-[343/193] w-full max-w-[387px]' }

type Props = { isFaded?: boolean; size?: keyof typeof sizes; className?: string }

/** What the payment card looks like. */
export const CardArtwork = ({ isFaded = false, size = 'md', className }: Props) => (
  <div
    data-testid="card-artwork"
    data-faded={isFaded ? '' : undefined}
    aria-hidden="true"
    className={cn(
      // On the dark canvas, only its edge tells where it ends.
      'relative overflow-hidden rounded-xl border border-muted-subtle',
      sizes[size],
      className,
    )}
    style={{ background: cardGradient, ...(isFaded && { maskImage: fade }) }}
  >
    {halftones.map(place => (
      <div key={String(place.inset)} className="absolute" style={{ ...halftone, ...place }} />
    ))}
  </div>
)
