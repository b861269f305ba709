import type { RendererState } from '../store/renderer-state.ts'
import { closeDialog, isDialogOpen, openDialog } from '../store/slices/dialogs.slice.ts'
import { useAppDispatch } from '../store/use-store.ts'

const DIALOG = 'FINISH_POST_ONBOARDING'

export const openFinishPostOnboarding = () => openDialog(DIALOG)
export const closeFinishPostOnboarding = () => closeDialog(DIALOG)
export const isFinishPostOnboardingOpen = (state: RendererState) => isDialogOpen(state, DIALOG)

export function useFinishPostOnboardingDrawer() {
  const dispatch = useAppDispatch()
  return { handleOpen: () => void dispatch(openFinishPostOnboarding()) }
}
