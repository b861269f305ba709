import { useMemo, useRef, useState } from 'react'

export type EditUiState = 'closed' | 'edit-open' | 'signer-mismatch'

/** Whether an edit dialog is open, or in its place the word that another device is needed. */
export function useEditUiState() {
  const [editUiState, setState] = useState<EditUiState>('closed')
  const latest = useRef(editUiState)
  const actions = useMemo(() => {
    const goTo = (next: EditUiState, from?: EditUiState) => () => {
      if (from && latest.current !== from) return
      latest.current = next
      setState(next)
    }
    return {
      openEditDialog: goTo('edit-open'),
      openSignerMismatchDialog: goTo('signer-mismatch'),
      onSignerMismatchCancel: goTo('edit-open', 'signer-mismatch'),
      onConnectDifferentDevice: goTo('edit-open'),
      onEditClose: goTo('closed', 'edit-open'),
      resetEditUiState: goTo('closed'),
    }
  }, [])
  return { editUiState, isEditSessionActive: editUiState !== 'closed', ...actions }
}
