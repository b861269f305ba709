import { useRef, useState } from 'react'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'

type Props = { text: string; maxLines: number; className?: string }

/** A text from a campaign, of any length. What is cut off shows in a tooltip. */
export function AwarenessClampedText({ text, maxLines, className }: Props) {
  const element = useRef<HTMLParagraphElement>(null)
  const [isOpen, setOpen] = useState(false)

  function isCut(): boolean {
    const { current: box } = element
    if (!box) return false
    return maxLines === 1 ? box.scrollWidth > box.clientWidth : box.scrollHeight > box.clientHeight
  }

  return (
    <KitTooltip open={isOpen} onOpenChange={wantsOpen => setOpen(wantsOpen && isCut())}>
      <KitTooltipTrigger>
        <p
          ref={element}
          data-testid="awareness-modal-clamped-text"
          className={cn(maxLines === 1 ? 'truncate' : 'overflow-hidden wrap-anywhere', className)}
          style={
            maxLines === 1
              ? undefined
              : { display: '-webkit-box', WebkitBoxOrient: 'vertical', WebkitLineClamp: maxLines }
          }
        >
          {text}
        </p>
      </KitTooltipTrigger>
      <KitTooltipContent>{text}</KitTooltipContent>
    </KitTooltip>
  )
}
