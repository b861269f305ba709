import { SavedContactsProvider } from '../contacts/saved-contacts-provider.tsx'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import type { SendFlowInitParams } from '../flow/flow-types.ts'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { SponsoredFeeProvider } from '../sponsored/sponsored-fee-provider.tsx'
import { stepRegistry } from './step-registry.ts'

type SendFlowDialogProps = { params: SendFlowInitParams; isOpen: boolean; onClose?: () => void }

/** One send, from the choice of the recipient to its result. */
export function SendFlowDialog({ params, isOpen, onClose }: SendFlowDialogProps) {
  return (
    <SavedContactsProvider>
      <SendFlowRoot initParams={params} onClose={() => onClose?.()} stepRegistry={stepRegistry}>
        <SendFlowSessionProvider>
          <SponsoredFeeProvider>
            <SendFlowDialogBody isOpen={isOpen} />
          </SponsoredFeeProvider>
        </SendFlowSessionProvider>
      </SendFlowRoot>
    </SavedContactsProvider>
  )
}
