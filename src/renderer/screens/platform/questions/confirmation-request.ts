import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { type ActionDialog, setActionDialog } from './app-requests.slice.ts'

/** Of the question that is open. */
let answer: ((isConfirmed: boolean) => void) | undefined

/** Asks the user. False when they leave the question, or when another one takes its place. */
export function requestConfirmation(question: ActionDialog): AppThunk<Promise<boolean>> {
  return dispatch =>
    new Promise(resolve => {
      answer?.(false)
      answer = resolve
      dispatch(setActionDialog(question))
    })
}

export function resolveConfirmationDialog(isConfirmed: boolean): AppThunk {
  return dispatch => {
    const pending = answer
    answer = undefined
    dispatch(setActionDialog(null))
    pending?.(isConfirmed)
  }
}
