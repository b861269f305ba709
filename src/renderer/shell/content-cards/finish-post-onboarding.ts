import { closeDialog, isDialogOpen, openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

const DIALOG = 'FINISH_POST_ONBOARDING'

const openFinishPostOnboarding = () => openDialog(DIALOG)
export const closeFinishPostOnboarding = () => closeDialog(DIALOG)
export const isFinishPostOnboardingOpen = (state: RendererState) => isDialogOpen(state, DIALOG)

export function useFinishPostOnboardingDrawer() {
  const dispatch = useAppDispatch()
  return { handleOpen: () => void dispatch(openFinishPostOnboarding()) }
}
