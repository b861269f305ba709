import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
  DialogTrigger,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type Props = {
  texts: 'marketCapCard' | 'altSeasonCard' | 'fearAndGreedCard'
  /** The card that opens the dialog. */
  children: ReactNode
}

/** Explains the figure of a card. */
export function MarketCardDialog({ texts, children }: Props) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <Dialog open={isOpen} onOpenChange={setOpen}>
      <DialogTrigger asChild>{children}</DialogTrigger>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader title={t(`${texts}.dialog.title`)} onClose={close} />
        <DialogBody>
          <p className="body-2 whitespace-pre-line">{t(`${texts}.dialog.content`)}</p>
          <p className="mt-16 body-3 text-muted">{t(`${texts}.dialog.disclaimer`)}</p>
        </DialogBody>
        <DialogFooter>
          <ActionButton isFull onClick={close}>
            {t(`${texts}.dialog.cta`)}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
