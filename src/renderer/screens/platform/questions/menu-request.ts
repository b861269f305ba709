import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { type ActionMenuOption, setActionMenuDialog } from './app-requests.slice.ts'

type Answer = (optionId: string | null) => void

/** Of the menu that is open. */
let answer: Answer | undefined

/** Lets the user choose. Null when they leave the menu, or when another one takes its place. */
export function requestMenuOption(
  options: ActionMenuOption[],
  asker?: Asker,
): AppThunk<Promise<string | null>> {
  return dispatch =>
    new Promise(resolve => {
      answer?.(null)
      answer = resolve
      dispatch(setActionMenuDialog({ options, asker }))
    })
}

export function resolveMenuDialog(optionId: string | null): AppThunk {
  return dispatch => {
    const pending = answer
    answer = undefined
    dispatch(setActionMenuDialog(null))
    pending?.(optionId)
  }
}
