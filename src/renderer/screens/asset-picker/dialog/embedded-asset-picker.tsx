import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type ModularDialogParams,
  modularDialogParamsSelector,
  modularDialogPresentationSelector,
} from './modular-dialog.slice.ts'
import { PickerStep, pickerBodyClasses, usePickerTexts } from './picker-step.tsx'
import { useDismissPicker } from './use-dismiss-picker.ts'
import { usePickerTrail } from './use-picker-trail.ts'

/** The picker inside its caller's own `DialogContent`, while it is open as "embedded". */
export function EmbeddedAssetPicker() {
  const isEmbedded = useAppSelector(modularDialogPresentationSelector) === 'embedded'
  const params = useAppSelector(modularDialogParamsSelector)
  return isEmbedded && params && <Picker params={params} />
}

function Picker({ params }: { params: ModularDialogParams }) {
  const trail = usePickerTrail(params)
  const dismiss = useDismissPicker(params)
  return (
    <>
      <DialogHeader
        density="expanded"
        {...usePickerTexts(trail.stop)}
        onBack={trail.goBack ?? dismiss}
        onClose={dismiss}
      />
      <DialogBody className={pickerBodyClasses}>
        <PickerStep params={params} trail={trail} />
      </DialogBody>
    </>
  )
}
