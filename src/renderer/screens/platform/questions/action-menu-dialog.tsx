import { useTranslation } from '#core/display/use-translation.ts'
import { CardButton } from '#design/norva/controls/card-button.tsx'
import { ArrowDown, ArrowUp } from '#design/norva/icons/icon-set.tsx'
import { AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type ActionMenuOption, actionMenuDialogSelector } from './app-requests.slice.ts'
import { resolveMenuDialog } from './menu-request.ts'

const icons = { deposit: ArrowDown, withdraw: ArrowUp }

export type ActionMenuDialogViewProps = {
  isOpen: boolean
  options: ActionMenuOption[]
  onSelect(optionId: string): void
  /** Closed without a choice, in whatever way. */
  onDismiss(): void
}

/** What an embedded app lets the user choose from. */
export function ActionMenuDialog() {
  const dispatch = useAppDispatch()
  const menu = useAppSelector(actionMenuDialogSelector)
  return (
    <AskerProvider asker={menu?.asker}>
      <ActionMenuDialogView
        isOpen={menu !== null}
        options={menu?.options ?? []}
        onSelect={optionId => dispatch(resolveMenuDialog(optionId))}
        onDismiss={() => dispatch(resolveMenuDialog(null))}
      />
    </AskerProvider>
  )
}

export function ActionMenuDialogView(props: ActionMenuDialogViewProps) {
  const { isOpen, options, onSelect, onDismiss } = props
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={() => onDismiss()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader
          title={<span className="sr-only">{t('actionMenuDialog.a11yTitle')}</span>}
          onClose={onDismiss}
        />
        <DialogBody className="gap-8">
          {options.map(({ id, label, icon }) => (
            <CardButton key={id} icon={icons[icon]} title={label} onClick={() => onSelect(id)} />
          ))}
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
