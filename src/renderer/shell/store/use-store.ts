import { useDispatch, useSelector, useStore } from 'react-redux'
import type { AppDispatch, AppStore, RendererState } from './renderer-state.ts'

export const useAppSelector = useSelector.withTypes<RendererState>()
export const useAppDispatch = useDispatch.withTypes<AppDispatch>()
/** For callbacks that read the state once, without being drawn again when it changes. */
export const useAppStore = useStore.withTypes<AppStore>()
