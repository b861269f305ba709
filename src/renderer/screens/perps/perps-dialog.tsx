import type { ReactNode } from 'react'
import { type Asker, AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type Props = {
  isOpen: boolean
  title?: string | undefined
  /** Where it has no title, but its content says what it is. */
  name?: string | undefined
  description?: string | undefined
  asker?: Asker | undefined
  onClose(): void
  children: ReactNode
}

/** A click beside it closes nothing: money may be on its way. */
export const PerpsDialog = ({
  isOpen,
  title,
  name,
  description,
  asker,
  onClose,
  children,
}: Props) => (
  <Dialog open={isOpen} onOpenChange={wanted => !wanted && onClose()}>
    <DialogContent
      aria-label={name}
      aria-describedby={undefined}
      onInteractOutside={event => event.preventDefault()}
    >
      <AskerProvider asker={asker}>
        <DialogHeader title={title} description={description} onClose={onClose} />
      </AskerProvider>
      {children}
    </DialogContent>
  </Dialog>
)
