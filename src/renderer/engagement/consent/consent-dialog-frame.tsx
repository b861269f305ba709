import type { ReactNode } from 'react'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'

type Props = {
  'data-testid': string
  /** Where the Escape key leads back to something. */
  onEscape?(): void
  children: ReactNode
}

/** Only its buttons close it: a stray click or key is no answer. */
export const ConsentDialogFrame = ({ onEscape, children, ...attributes }: Props) => (
  <Dialog open>
    <DialogContent
      aria-describedby={undefined}
      className="w-480"
      onPointerDownOutside={event => event.preventDefault()}
      onInteractOutside={event => event.preventDefault()}
      onEscapeKeyDown={event => {
        event.preventDefault()
        onEscape?.()
      }}
      // The dialog itself takes the focus: neither answer is suggested.
      onOpenAutoFocus={event => {
        event.preventDefault()
        if (event.target instanceof HTMLElement) event.target.focus()
      }}
      {...attributes}
    >
      {children}
    </DialogContent>
  </Dialog>
)
