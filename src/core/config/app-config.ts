import { createAction, createSlice, type Middleware, type PayloadAction } from '@reduxjs/toolkit'
import type { z } from 'zod'

export type AppConfigValues = Record<string, unknown>
export type AppConfigOption = 'staging' | 'prod'
/** On "dev", the developer's own values take the place of the option's. */
export type AppConfigSelection = AppConfigOption | 'dev'

/** What the app runs with since its start. */
export type AppConfigSession = {
  switches: Record<string, { label: string; options: Record<AppConfigOption, AppConfigValues> }>
  fixed: AppConfigValues
  default: AppConfigOption
  selections: Record<string, AppConfigSelection>
  values: AppConfigValues
}

/** What the next start will use. */
export type SavedAppConfig = {
  savedSelections: Record<string, AppConfigSelection>
  savedDevValues: Record<string, string>
}

export type AppConfigState = SavedAppConfig & {
  session: AppConfigSession | null
  devValueErrors: Record<string, { value: unknown; message: string }>
}

export function resolveAppConfigValues(
  session: Pick<AppConfigSession, 'switches' | 'fixed' | 'default'>,
  selections: SavedAppConfig['savedSelections'],
  devValues: SavedAppConfig['savedDevValues'],
): AppConfigValues {
  const onDev = (values: AppConfigValues, isOnDev: (name: string) => boolean = () => true) =>
    Object.fromEntries(
      Object.entries(values).map(([name, value]) => [
        name,
        isOnDev(name) ? (devValues[name] ?? value) : value,
      ]),
    )
  const switched = Object.entries(session.switches).map(([id, { options }]) => {
    const selection = selections[id] ?? session.default
    return selection === 'dev' ? onDev(options[session.default]) : options[selection]
  })
  const fixed = onDev(session.fixed, name => selections[name] === 'dev')
  return Object.assign({}, ...switched, fixed)
}

const initialState: AppConfigState = {
  session: null,
  savedSelections: {},
  savedDevValues: {},
  devValueErrors: {},
}

export const appConfig = createSlice({
  name: 'appConfig',
  initialState,
  reducers: {
    startSession(
      _state,
      { payload }: PayloadAction<SavedAppConfig & { session: AppConfigSession }>,
    ) {
      return { ...initialState, ...payload }
    },
    selectOption(
      state,
      { payload }: PayloadAction<{ id: string; selectionId: AppConfigSelection }>,
    ) {
      const { id, selectionId } = payload
      if (state.session && mayBeSelected(state.session, id, selectionId)) {
        state.savedSelections[id] = selectionId
      }
    },
    resetSelection(state, { payload: id }: PayloadAction<string>) {
      delete state.savedSelections[id]
    },
    /** Passes the middleware first, which turns a refused value into `rejectDevValue`. */
    setDevValue(state, { payload }: PayloadAction<{ name: string; value: string }>) {
      state.savedDevValues[payload.name] = payload.value
      delete state.devValueErrors[payload.name]
    },
    rejectDevValue(
      state,
      { payload }: PayloadAction<{ name: string; value: unknown; message: string }>,
    ) {
      const { name, ...refusal } = payload
      state.devValueErrors[name] = refusal
    },
    removeDevValue(state, { payload: name }: PayloadAction<string>) {
      delete state.savedDevValues[name]
      delete state.devValueErrors[name]
    },
  },
})

export const {
  startSession,
  selectOption,
  resetSelection,
  setDevValue,
  rejectDevValue,
  removeDevValue,
} = appConfig.actions

export const reloadApp = createAction('appConfig/reload')

export type AppConfigHost = {
  schemas: Record<string, z.ZodType>
  save(saved: SavedAppConfig): void
  reload(): void
}

/** Checks the developer's values, keeps what the next start needs and reloads the app. */
export function createAppConfigMiddleware(host: AppConfigHost): Middleware {
  return store => next => action => {
    const state = (): AppConfigState => store.getState().appConfig
    if (reloadApp.match(action)) host.reload()
    if (setDevValue.match(action)) {
      const message = refusalOf(action.payload, state().session, host.schemas)
      if (message) return store.dispatch(rejectDevValue({ ...action.payload, message }))
    }
    const { savedSelections, savedDevValues } = state()
    const result = next(action)
    const after = state()
    if (
      !startSession.match(action) &&
      (after.savedSelections !== savedSelections || after.savedDevValues !== savedDevValues)
    ) {
      host.save({ savedSelections: after.savedSelections, savedDevValues: after.savedDevValues })
    }
    return result
  }
}

function refusalOf(
  { name, value }: { name: string; value: unknown },
  session: AppConfigSession | null,
  schemas: AppConfigHost['schemas'],
): string | undefined {
  if (!session || !isConfigValue(session, name)) return `"${name}" is not a config value`
  if (typeof value !== 'string') return 'A dev value must be a string'
  if (!Object.hasOwn(schemas, name)) return undefined
  const parsed = schemas[name]?.safeParse(value)
  return parsed?.error?.issues.map(issue => issue.message).join('; ')
}

function mayBeSelected(session: AppConfigSession, id: string, selection: AppConfigSelection) {
  const isSwitch = Object.hasOwn(session.switches, id)
  if (selection !== 'dev') return isSwitch
  return session.default === 'staging' && (isSwitch || Object.hasOwn(session.fixed, id))
}

function isConfigValue(session: AppConfigSession, name: string): boolean {
  const switched = Object.values(session.switches).map(({ options }) => options[session.default])
  return [session.fixed, ...switched].some(values => Object.hasOwn(values, name))
}
