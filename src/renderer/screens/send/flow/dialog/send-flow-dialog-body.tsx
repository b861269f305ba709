import { track } from '#core/analytics/track.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import {
  DialogStatusBackgroundProvider,
  type StatusTone,
  useDialogTone,
} from '#design/norva/status/dialog-status-background.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useDeviceBlocked } from '#design/older/motion/device-blocker.ts'
import { useSendFlowActions, useSendFlowNavigation, useSendFlowState } from '../flow-context.tsx'
import type { SendFlowStatus } from '../flow-types.ts'
import { useFlowSession } from '../session/flow-session.ts'
import { getSendStepPageName } from '../session/send-analytics-properties.ts'
import { useFlowProperties } from '../session/use-flow-properties.ts'
import { SendFlowHeader } from './send-flow-header.tsx'

/** Syncs of a lower priority would change the account under the user's hands. */
const SYNC_PRIORITY = 100

/** The dialog around the current step. */
export function SendFlowDialogBody({ isOpen }: { isOpen: boolean }) {
  const { currentStepConfig } = useSendFlowNavigation()
  const isDeviceBlocked = useDeviceBlocked()
  const dismiss = useDismiss()
  const keepOpen = (event: Event) => isDeviceBlocked && event.preventDefault()
  return (
    <Dialog open={isOpen} height={currentStepConfig.height ?? 'fit'} onOpenChange={dismiss}>
      <DialogContent
        aria-describedby={undefined}
        // Some chains add hints to the amount: nothing of the step is to hide below its foot.
        className="max-h-[min(720px,calc(100dvh-2rem))]"
        onEscapeKeyDown={keepOpen}
        onInteractOutside={keepOpen}
      >
        <SyncSkipUnderPriority priority={SYNC_PRIORITY} />
        <DialogStatusBackgroundProvider>
          <SendFlowHeader onClose={dismiss} />
          <CurrentStep />
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

const tones: Partial<Record<SendFlowStatus, StatusTone>> = { success: 'success', error: 'error' }

function CurrentStep() {
  const { currentStep, currentStepRenderer: Step } = useSendFlowNavigation()
  const { flowStatus } = useSendFlowState().state
  useDialogTone(tones[flowStatus])
  // Each visit starts afresh.
  return Step && <Step key={currentStep} />
}

function useDismiss() {
  const { close } = useSendFlowActions()
  const { currentStep } = useSendFlowNavigation()
  const { recipientSearch } = useSendFlowState()
  const { recipientType } = useFlowSession()
  const properties = useFlowProperties()
  return () => {
    const isChoosingContactAddress = recipientSearch.selectedContactId !== undefined
    void track('button_clicked', {
      ...properties,
      button: 'close',
      page: getSendStepPageName(currentStep, isChoosingContactAddress),
      recipientType,
    })
    close()
  }
}
