import { createListenerMiddleware } from '@reduxjs/toolkit'
import type { AppDispatch, RendererState } from './renderer-state.ts'

export const listenerMiddleware = createListenerMiddleware()

/** Runs an effect after an action. */
export const startAppListening = listenerMiddleware.startListening.withTypes<
  RendererState,
  AppDispatch
>()
