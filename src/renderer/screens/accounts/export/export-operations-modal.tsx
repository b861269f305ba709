import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { LongWait } from '#renderer/shell/loading/long-wait.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useExportOperations } from './use-export-operations.ts'

export default function ExportOperationsModal() {
  const dispatch = useAppDispatch()
  const exporting = useExportOperations()
  const close = () => void dispatch(closeModal('MODAL_EXPORT_OPERATIONS'))
  const isOver = exporting.phase === 'saved' || exporting.phase === 'failed'
  return (
    <Dialog open onOpenChange={close}>
      <DialogContent aria-describedby={undefined}>
        <DialogStatusBackgroundProvider>
          {isOver ? (
            <Outcome {...exporting} onClose={close} />
          ) : (
            <AccountChoice {...exporting} onClose={close} />
          )}
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

type StepProps = ReturnType<typeof useExportOperations> & { onClose(): void }

function AccountChoice(props: StepProps) {
  const { accounts, phase, readCount, chosenCount, isChosen } = props
  const { toggle, toggleAll, save, onClose } = props
  const { t } = useTranslation()
  const isSaving = phase === 'saving'
  return (
    <>
      <DialogHeader
        density="expanded"
        title={t('exportOperations.title')}
        description={t('exportOperations.description')}
        onClose={onClose}
      />
      <DialogBody scrollbarWidth="auto">
        <ChoiceRow
          isChosen={chosenCount === accounts.length}
          disabled={isSaving}
          onToggle={toggleAll}
        >
          <span className="text-muted">
            {t('exportOperations.accounts', { count: chosenCount })}
          </span>
        </ChoiceRow>
        {accounts.map(account => (
          <AccountRow
            key={account.id}
            account={account}
            isChosen={isChosen(account.id)}
            disabled={isSaving}
            onToggle={() => toggle(account.id)}
          />
        ))}
      </DialogBody>
      <DialogFooter className="flex-col gap-16">
        {isSaving && (
          <div>
            <p role="status" className="text-center body-2 text-muted">
              {t('exportOperations.reading', { done: readCount, count: chosenCount })}
            </p>
            <LongWait key={readCount} />
          </div>
        )}
        <ActionButton
          isFull
          size="lg"
          disabled={chosenCount === 0}
          loading={isSaving}
          onClick={() => void save()}
        >
          {t('exportOperations.save')}
        </ActionButton>
      </DialogFooter>
    </>
  )
}

type ChoiceProps = {
  isChosen: boolean
  disabled: boolean
  onToggle(): void
  children: ReactNode
}

const AccountRow = ({
  account,
  ...choice
}: Omit<ChoiceProps, 'children'> & { account: Account }) => (
  <ChoiceRow {...choice}>
    <CryptoIcon talisoId={account.currency.id} ticker={account.currency.ticker} size={32} />
    <span className="truncate">{useAccountName(account)}</span>
  </ChoiceRow>
)

const ChoiceRow = ({ isChosen, disabled, onToggle, children }: ChoiceProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox is an input
  <label className="flex min-h-48 cursor-pointer items-center gap-12 body-2 text-base">
    {children}
    <Checkbox
      className="ms-auto"
      checked={isChosen}
      disabled={disabled}
      onCheckedChange={onToggle}
    />
  </label>
)

function Outcome({ phase, incomplete, save, onClose }: StepProps) {
  const { t } = useTranslation()
  const title = t(`exportOperations.${phase}.title`)
  return (
    <>
      <DialogHeader onClose={onClose} />
      <DialogTitle className="sr-only">{title}</DialogTitle>
      <DialogBody>
        {phase === 'saved' ? (
          <StatusContent
            preset="spot"
            spotProps={{ icon: CheckmarkCircle, appearance: 'success' }}
            size="hug"
            title={title}
            description={t('exportOperations.saved.description')}
            content={
              incomplete.length > 0 && (
                <p className="rounded-md bg-warning-transparent p-12 body-2 wrap-anywhere text-base">
                  {t('exportOperations.saved.incomplete', { accounts: incomplete.join(', ') })}
                </p>
              )
            }
            primaryCta={{ label: t('common.close'), onPress: onClose }}
          />
        ) : (
          <StatusContent
            preset="error"
            size="hug"
            title={title}
            description={t('exportOperations.failed.description')}
            primaryCta={{ label: t('common.tryAgain'), onPress: () => void save() }}
            secondaryCta={{ label: t('common.close'), onPress: onClose }}
          />
        )}
      </DialogBody>
    </>
  )
}
