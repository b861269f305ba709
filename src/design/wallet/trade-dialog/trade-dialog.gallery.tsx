import { useState } from 'react'
import { ActionButton } from '../../norva/controls/action-button.tsx'
import { KfbInfoDialogView } from './kfb-info-dialog.tsx'

export function InfoDialog() {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <ActionButton appearance="gray" size="sm" onClick={() => setOpen(true)}>
        Why this rate?
      </ActionButton>
      <KfbInfoDialogView
        isOpen={isOpen}
        title="About the rate"
        message={
          'The provider sets it.\n\nIt holds for a minute, and you see it again before you sign.'
        }
        linkText="Learn more"
        onLinkPress={() => {}}
        onClose={() => setOpen(false)}
      />
    </>
  )
}
