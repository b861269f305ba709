import { type ElementType, useRef, useState } from 'react'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'

type Props = { text: string; className?: string | undefined; as?: ElementType }

/** One line. Where it is cut, the whole text shows under the pointer. */
export function TruncatedTextWithTooltip({ text, className, as: Element = 'div' }: Props) {
  const line = useRef<HTMLElement>(null)
  const [isOpen, setOpen] = useState(false)
  const isCut = () => line.current !== null && line.current.scrollWidth > line.current.clientWidth
  return (
    <KitTooltip open={isOpen} onOpenChange={wanted => setOpen(wanted && isCut())}>
      <KitTooltipTrigger>
        <Element ref={line} className={cn('max-w-full truncate', className)}>
          {text}
        </Element>
      </KitTooltipTrigger>
      <KitTooltipContent>{text}</KitTooltipContent>
    </KitTooltip>
  )
}
