import { createAction, createReducer } from '@reduxjs/toolkit'
import { getParsedAppLocale } from '#renderer/shell/i18n/app-locale.ts'
import { isLanguageId, type LanguageId, OS_LANGUAGE_IDS } from '#renderer/shell/i18n/languages.ts'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    application: ApplicationState
  }
}

/** A stored account that this version cannot show. */
export type WithheldAccount = {
  id: string | undefined
  /** A newer version stored it. Otherwise it cannot be read. */
  isNewer: boolean
}

export type ApplicationState = {
  /** The user must enter the password. */
  isLocked?: boolean
  /** A password guards the stored data. */
  hasPassword: boolean
  osDarkMode: boolean
  osLanguage: { language: LanguageId; region: string | null; useSystem: boolean }
  /** The current screen asks before the user leaves it. */
  navigationLocked?: boolean
  withheldAccounts: WithheldAccount[]
  debug: { alwaysShowSkeletons: boolean }
}

const setData = createAction<Partial<ApplicationState>>('APPLICATION_SET_DATA')

export const lockApp = () => setData({ isLocked: true, hasPassword: true })
export const unlockApp = () => setData({ isLocked: false, hasPassword: true })
export const setHasPassword = (hasPassword: boolean) => setData({ hasPassword })
export const setOSDarkMode = (osDarkMode: boolean) => setData({ osDarkMode })
export const setNavigationLocked = (navigationLocked: boolean) => setData({ navigationLocked })
export const setWithheldAccounts = (withheldAccounts: WithheldAccount[]) =>
  setData({ withheldAccounts })
export const setAlwaysShowSkeletons = (alwaysShowSkeletons: boolean) =>
  setData({ debug: { alwaysShowSkeletons } })

export const application = {
  reducerPath: 'application',
  reducer: createReducer(readInitialState, builder =>
    builder.addCase(setData, (state, { payload }) => ({ ...state, ...payload })),
  ),
} as const

function readInitialState(): ApplicationState {
  return {
    hasPassword: false,
    osDarkMode: globalThis.matchMedia?.('(prefers-color-scheme: dark)').matches ?? false,
    osLanguage: { ...readOsLanguage(), useSystem: true },
    withheldAccounts: [],
    debug: { alwaysShowSkeletons: false },
  }
}

function readOsLanguage(): { language: LanguageId; region: string | null } {
  const { language, region } = getParsedAppLocale()
  return isLanguageId(language) && OS_LANGUAGE_IDS.includes(language)
    ? { language, region }
    : { language: 'en', region: 'US' }
}

export function isLockedSelector({ application }: RendererState): boolean {
  return application.isLocked ?? false
}

export function hasPasswordSelector({ application }: RendererState): boolean {
  return application.hasPassword
}

export function osDarkModeSelector({ application }: RendererState): boolean {
  return application.osDarkMode
}

export function navigationLockedSelector({ application }: RendererState): boolean | undefined {
  return application.navigationLocked
}

/** Without those that the user, or the sync, has added again. */
export function withheldCountSelector(state: RendererState, isNewer: boolean): number {
  const { accounts, application } = state
  return application.withheldAccounts.filter(
    account => account.isNewer === isNewer && !accounts.some(({ id }) => id === account.id),
  ).length
}

export function alwaysShowSkeletonsSelector({ application }: RendererState): boolean {
  return application.debug.alwaysShowSkeletons
}
