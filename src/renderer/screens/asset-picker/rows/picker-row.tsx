import { type ReactNode, useState } from 'react'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'

type Props = {
  testId: string
  disabled: boolean | undefined
  /** Why it cannot be chosen. */
  disabledReason: string
  onClick(): void
  onDisabledClick: (() => void) | undefined
  children: ReactNode
}

/** A row to choose. One that cannot be chosen says why when it is clicked. */
export function PickerRow(props: Props) {
  const { testId, disabled, disabledReason, onClick, onDisabledClick, children } = props
  const [isReasonShown, showReason] = useState(false)
  if (!disabled) {
    return (
      <ListItem data-testid={testId} onClick={onClick}>
        {children}
      </ListItem>
    )
  }
  return (
    <KitTooltip open={isReasonShown} onOpenChange={showReason}>
      <KitTooltipTrigger>
        <button
          type="button"
          className="block w-full cursor-default rounded-md outline-focus focus-visible:outline-2"
          onClick={event => {
            event.preventDefault() // or the tooltip would close
            showReason(true)
            onDisabledClick?.()
          }}
        >
          <ListItem data-testid={testId} disabled>
            {children}
          </ListItem>
        </button>
      </KitTooltipTrigger>
      <KitTooltipContent>{disabledReason}</KitTooltipContent>
    </KitTooltip>
  )
}
