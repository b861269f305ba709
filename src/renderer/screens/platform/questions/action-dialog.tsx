import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ArrowUp, CheckmarkCircle, Information, Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { actionDialogSelector, type ActionDialog as Question } from './app-requests.slice.ts'
import { resolveConfirmationDialog } from './confirmation-request.ts'

const icons = { info: Information, warning: Warning, success: CheckmarkCircle, withdraw: ArrowUp }

/** What an embedded app wants the user to confirm. */
export function ActionDialog() {
  const dispatch = useAppDispatch()
  const question = useAppSelector(actionDialogSelector)
  return (
    <ActionDialogView
      question={question}
      onAnswer={isConfirmed => dispatch(resolveConfirmationDialog(isConfirmed))}
    />
  )
}

type Props = { question: Question | null; onAnswer(isConfirmed: boolean): void }

function ActionDialogView({ question, onAnswer }: Props) {
  const { t } = useTranslation()
  return (
    <AskerProvider asker={question?.asker}>
      <Dialog open={question !== null} onOpenChange={() => onAnswer(false)}>
        <DialogContent aria-describedby={undefined}>
          <DialogHeader title={question?.title} onClose={() => onAnswer(false)} />
          <DialogBody className="items-center gap-16 text-center">
            {question?.icon && <Spot icon={icons[question.icon]} size={56} appearance="muted" />}
            <p className="body-1 wrap-anywhere whitespace-pre-line text-base">
              {question?.description}
            </p>
          </DialogBody>
          <DialogFooter>
            <ActionButton appearance="gray" onClick={() => onAnswer(false)}>
              {t('common.cancel')}
            </ActionButton>
            <ActionButton className="min-w-0 grow" onClick={() => onAnswer(true)}>
              {question?.ctaLabel}
            </ActionButton>
          </DialogFooter>
        </DialogContent>
      </Dialog>
    </AskerProvider>
  )
}
