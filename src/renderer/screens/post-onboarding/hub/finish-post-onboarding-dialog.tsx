import { useTranslation } from '#core/display/use-translation.ts'
import { finishPostOnboarding } from '#core/post-onboarding/post-onboarding.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { StepProgressIndicator } from '#design/norva/status/step-progress-indicator.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  closeFinishPostOnboarding,
  isFinishPostOnboardingOpen,
} from '#renderer/shell/content-cards/finish-post-onboarding.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { usePostOnboardingDialogSteps } from '../use-post-onboarding-dialog-steps.ts'
import { NextStepsList } from './next-steps-list.tsx'

/** The next steps over the portfolio. Closed halfway, the portfolio's banner opens it again. */
export function FinishPostOnboardingDialog() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(isFinishPostOnboardingOpen)
  const { steps, completedStepsAmount, totalStepsAmount, ...hub } = usePostOnboardingDialogSteps()
  const close = () => void dispatch(closeFinishPostOnboarding())

  function finish() {
    dispatch(updateSettings({ hasRedirectedToPostOnboarding: true }))
    dispatch(finishPostOnboarding())
    close()
  }

  return (
    <Dialog open={isOpen} onOpenChange={close}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader title={t('postOnboarding.dialog.title')} onClose={close} />
        <DialogBody>
          <div className="flex justify-center pb-24">
            <StepProgressIndicator
              currentStep={completedStepsAmount}
              totalSteps={totalStepsAmount}
            />
          </div>
          <NextStepsList steps={steps} onStart={close} />
        </DialogBody>
        <DialogFooter>
          <ActionButton
            isFull
            appearance={hub.allStepsCompleted ? 'base' : 'gray'}
            onClick={finish}
          >
            {t(hub.allStepsCompleted ? 'postOnboarding.finish' : 'postOnboarding.notInterested')}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
