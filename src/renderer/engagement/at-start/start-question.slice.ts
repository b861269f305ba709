import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { importSettings } from '#renderer/shell/store/settings/settings.slice.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    startQuestion: StartQuestionState
  }
}

type StartQuestionState = {
  /** The one question of this start, also once it is answered. */
  asked: string | null
  isOpen: boolean
  /** As the wallet started, and until another device is set up. */
  wasOnboarded: boolean
}

const initialState: StartQuestionState = { asked: null, isOpen: false, wasOnboarded: false }

/** In the store, as locking the wallet takes all screens away. */
export const startQuestion = createSlice({
  name: 'startQuestion',
  initialState,
  reducers: {
    questionAsked: (state, { payload: id }: PayloadAction<string>) => {
      state.asked = id
      state.isOpen = true
    },
    questionDone: state => {
      state.isOpen = false
    },
    /** Another device is set up, which asks for consent whatever this start has asked. */
    consentAwaited: state => {
      state.asked = null
      state.wasOnboarded = false
    },
  },
  extraReducers: builder =>
    builder.addCase(importSettings, (state, { payload }) => {
      state.wasOnboarded = payload.hasCompletedOnboarding
    }),
})
export const { questionAsked, questionDone, consentAwaited } = startQuestion.actions

export const startQuestionSelector = ({ startQuestion }: RendererState) => startQuestion
