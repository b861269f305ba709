import { Link } from '#design/norva/controls/link.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { HardwareCarouselCloseAll } from './hardware-carousel-close-all.tsx'

type Props = {
  title?: string | undefined
  cta?: string | undefined
  centered?: boolean
  /** Offers to dismiss all these cards, in place of the link. */
  closeAllCardIds?: string[]
  onCtaPress?: (() => void) | undefined
}

export function ContentCardsCategoryHeader(props: Props) {
  const { title, cta, centered = false, closeAllCardIds = [], onCtaPress } = props
  const canCloseAll = closeAllCardIds.length > 0
  const hasLink = cta && onCtaPress && !centered && !canCloseAll
  if (!title && !canCloseAll && !hasLink) return null
  return (
    <div className={cn('flex items-center gap-12', centered && 'justify-center')}>
      {title && <h2 className="truncate heading-4-semi-bold text-base">{title}</h2>}
      {canCloseAll && <HardwareCarouselCloseAll cardIds={closeAllCardIds} />}
      {hasLink && (
        <Link asChild appearance="accent" size="sm" underline={false}>
          <button type="button" onClick={onCtaPress}>
            {cta}
          </button>
        </Link>
      )}
    </div>
  )
}
