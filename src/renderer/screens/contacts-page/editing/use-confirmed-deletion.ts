import { useState } from 'react'

/** Deletes only after a second word of the user. */
export function useConfirmedDeletion(deleteIt: () => Promise<void>) {
  const [step, setStep] = useState<'closed' | 'asking' | 'deleting'>('closed')
  return {
    ask: () => setStep('asking'),
    dialog: {
      isOpen: step !== 'closed',
      isDeleting: step === 'deleting',
      onCancel: () => setStep('closed'),
      async onConfirm() {
        setStep('deleting')
        await deleteIt().finally(() => setStep('closed'))
      },
    },
  }
}
