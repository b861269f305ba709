import { clearKfbInfoDialog, openURL, useKfbInfoDialog } from '../../host/host.ts'
import { Link } from '../../norva/controls/link.tsx'
import { Dialog, DialogBody, DialogContent } from '../../norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '../../norva/surfaces/dialog/dialog-header.tsx'

/** Shows whatever information stands in the store for it. */
export function KfbInfoDialog() {
  const payload = useKfbInfoDialog()
  const { title = '', message = '', linkText, linkHref } = payload ?? {}
  return (
    <KfbInfoDialogView
      isOpen={payload !== undefined}
      title={title}
      message={message}
      linkText={linkText}
      onClose={clearKfbInfoDialog}
      onLinkPress={linkHref ? () => openURL(linkHref) : undefined}
    />
  )
}

export type KfbInfoDialogViewProps = {
  isOpen: boolean
  title: string
  message: string
  linkText?: string | undefined
  onClose(): void
  onLinkPress?: (() => void) | undefined
}

export function KfbInfoDialogView(props: KfbInfoDialogViewProps) {
  const { isOpen, title, message, linkText, onClose, onLinkPress } = props
  return (
    <Dialog open={isOpen} onOpenChange={() => onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader density="compact" title={title} onClose={onClose} />
        <DialogBody className="gap-0 px-24 pb-24">
          <p className="body-1 wrap-anywhere whitespace-pre-line text-base">
            {message}
            {linkText && onLinkPress && (
              <Link appearance="accent" underline className="pl-4" onClick={() => onLinkPress()}>
                {linkText}
              </Link>
            )}
          </p>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

export default KfbInfoDialog
