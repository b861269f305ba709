import { closeDialog, isDialogOpen, openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

const DIALOG = 'PRODUCT_TOUR'

export const openProductTour = () => openDialog(DIALOG)
export const closeProductTour = () => closeDialog(DIALOG)
export const isProductTourOpen = (state: RendererState) => isDialogOpen(state, DIALOG)
