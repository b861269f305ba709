import { SteppedDialog } from '#design/older/utility-layout/stepped-dialog.tsx'
import type { ModularDialogParams } from './modular-dialog.slice.ts'
import { PickerStep, pickerBodyClasses, usePickerTexts } from './picker-step.tsx'
import { usePickerTrail } from './use-picker-trail.ts'

type Props = { params: ModularDialogParams; isOpen: boolean; onClose(): void }

/** Asks for an asset, one of its networks and an account there, as far as the caller wants to know. */
export function ModularSelectionDialog({ params, isOpen, onClose }: Props) {
  const trail = usePickerTrail(params)
  const { goBack, stop } = trail
  const screen = {
    content: <PickerStep params={params} trail={trail} />,
    options: {
      hasBackButton: goBack !== undefined,
      dialogHeaderProps: { density: 'expanded', ...usePickerTexts(stop) } as const,
      dialogBodyProps: { className: pickerBodyClasses },
    },
  }
  return (
    <SteppedDialog
      height="fixed"
      isOpen={isOpen}
      currentStep={stop.step}
      screens={{ ASSET_SELECTION: screen, NETWORK_SELECTION: screen, ACCOUNT_SELECTION: screen }}
      onBack={goBack}
      onClose={onClose}
    />
  )
}
