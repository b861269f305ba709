import { ActionButton } from '../controls/action-button.tsx'
import { Check } from '../icons/icon-set.tsx'
import { Dialog, DialogBody, DialogContent, DialogTrigger } from '../surfaces/dialog/dialog.tsx'
import { DialogHeader } from '../surfaces/dialog/dialog-header.tsx'
import { DialogStatusBackgroundProvider } from './dialog-status-background.tsx'
import { StatusContent } from './status-content.tsx'
import { StepProgressIndicator } from './step-progress-indicator.tsx'

const ignore = () => {}
const close = { label: 'Close', onPress: ignore }
const retry = { label: 'Try again', onPress: ignore }

export function Panels() {
  return (
    <div className="grid grid-cols-3 gap-32">
      <StatusContent
        preset="error"
        size="hug"
        title="The device could not be reached"
        description="Connect it again and unlock it."
        banner={{ title: 'Try another cable', appearance: 'info' }}
        primaryCta={retry}
        secondaryCta={close}
      />
      <StatusContent
        preset="info"
        title="You refused it on the device"
        primaryCta={close}
        secondaryCta={retry}
      />
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: Check, size: 56, appearance: 'success' }}
        title="Address verified"
        description="It is safe to use."
        content={<div className="rounded-md bg-surface p-12">Next steps</div>}
        primaryCta={close}
      />
    </div>
  )
}

export function InDialog() {
  return (
    <Dialog>
      <DialogTrigger asChild>
        <ActionButton appearance="gray">Remove the account</ActionButton>
      </DialogTrigger>
      <DialogContent aria-label="Remove this account?" aria-describedby={undefined}>
        <DialogStatusBackgroundProvider>
          <DialogHeader density="compact" onClose={ignore} />
          <DialogBody>
            <StatusContent
              preset="error"
              size="hug"
              title="Remove this account?"
              description="You can add it again at any time."
              primaryCta={{ label: 'Remove', onPress: ignore }}
              secondaryCta={close}
            />
          </DialogBody>
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

export function Steps() {
  return (
    <div className="flex gap-16">
      {[0, 1, 3, 4].map(step => (
        <StepProgressIndicator key={step} currentStep={step} totalSteps={4} />
      ))}
    </div>
  )
}
