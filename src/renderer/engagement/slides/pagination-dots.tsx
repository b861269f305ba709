import { type ComponentPropsWithRef, useEffect, useRef } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { useSlidesContext } from './slides-context.ts'

/** In pixels. */
const DOT = 6
const GAP = 4
const MOST = 4

type Props = ComponentPropsWithRef<'div'> & {
  /** From 1 on. */
  currentPage: number
  totalPages: number
}

/** Where one is among the pages. Of many, only the dots around it show. */
export function PaginationDots({ currentPage, totalPages, className, ...attributes }: Props) {
  const current = Math.min(Math.max(currentPage, 1), totalPages) - 1
  const previous = useRef(current)
  useEffect(() => {
    previous.current = current
  })
  if (totalPages <= 0) return null
  const { first, visible } = findWindow(current, totalPages, current > previous.current)
  const last = first + visible - 1

  return (
    <div role="none" className={cn('flex justify-center', className)} {...attributes}>
      <div className="overflow-hidden" style={{ width: DOT * visible + GAP * (visible - 1) }}>
        <div
          className="flex w-max items-center gap-4 transition-transform duration-200 ease-out motion-reduce:transition-none"
          style={{ transform: `translateX(${-(DOT + GAP) * first}px)` }}
        >
          {Array.from({ length: totalPages }, (_, index) => {
            const isShrunk =
              (index === first && first > 0) || (index === last && last < totalPages - 1)
            return (
              <span key={index.toString()} className="flex size-6 items-center justify-center">
                <span
                  data-active={index === current}
                  className={cn(
                    'rounded-full transition-all duration-200 motion-reduce:transition-none',
                    isShrunk ? 'size-4' : 'size-6',
                    index === current ? 'bg-muted-strong' : 'bg-muted',
                  )}
                />
              </span>
            )
          })}
        </div>
      </div>
    </div>
  )
}

/** For the slides that it stands among. */
export function SlideDots() {
  const { displayedIndex, totalSlides } = useSlidesContext()
  return <PaginationDots currentPage={displayedIndex + 1} totalPages={totalSlides} />
}

/** One more dot is seen in the direction from which the user comes. */
export function findWindow(current: number, total: number, isForward: boolean) {
  const visible = Math.min(total, MOST)
  const wanted = current - (isForward ? 2 : 1)
  return { visible, first: Math.max(0, Math.min(wanted, total - visible)) }
}
