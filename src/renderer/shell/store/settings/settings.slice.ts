import { createAction, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { addDevice, type Device } from '../devices.slice.ts'
import type { CurrencySettings } from './currency-settings.ts'
import { type LastSeenDevice, parseSettings, type SettingsState } from './settings-state.ts'

declare module '../renderer-state.ts' {
  interface RendererState {
    settings: SettingsState
  }
}

/** Takes over what the database or another installation's file holds. */
export const importSettings = createAction('FETCH_SETTINGS', (stored: unknown) => ({
  payload: parseSettings(stored),
}))
export const setLastSeenDevice = createAction<{ lastSeenDevice: LastSeenDevice }>(
  'LAST_SEEN_DEVICE_INFO',
)
export const setLastOnboardedDevice = createAction<Device | null>('SET_LAST_ONBOARDED_DEVICE')

/** The wallet's own card, which no service lists. */
export const UPSELL_NOTIFICATION = 'TPAUpsell'

export const settings = createSlice({
  name: 'settings',
  initialState: () => parseSettings({}),
  reducers: {
    updateSettings: (state, { payload }: PayloadAction<Partial<SettingsState>>) => {
      Object.assign(state, payload)
    },

    setTheme: set('theme'),
    setLanguage: set('language'),
    setDiscreetMode: set('discreetMode'),
    setSidebarCollapsed: set('sidebarCollapsed'),
    setSelectedTimeRange: set('selectedTimeRange'),
    addStarredMarketCoins: add('starredMarketCoins'),
    removeStarredMarketCoins: remove('starredMarketCoins'),

    blacklistToken: add('blacklistedTokenIds'),
    showToken: remove('blacklistedTokenIds'),
    updateCurrencySettings: (
      state,
      { payload }: PayloadAction<{ key: string; value: CurrencySettings }>,
    ) => {
      state.currenciesSettings[payload.key] = payload.value
    },

    toggleMEV: set('mevProtection'),
    setShareAnalytics: set('shareAnalytics'),
    setSharePersonalized: set('sharePersonalized'),
    setAnalyticsOptInPromptAnswered: set('analyticsOptInPromptAnswered'),
    setAnalyticsConsentRecord: set('analyticsConsentRecord'),

    recordRestovaUpsellShown: set('hasBeenUpsoldRestova'),
    setRestovaClicked: set('restovaClicked'),
    deviceInfoUpdated: (state, { payload }: PayloadAction<{ deviceInfo: DeviceInfo }>) => {
      if (state.lastSeenDevice) state.lastSeenDevice.deviceInfo = payload.deviceInfo
    },
    devicePictureUpdated: set('devicePicture'),
    closeUsbTroubleshooting: state => {
      state.usbTroubleshootingIndex = null
    },

    dismissBanner: add('dismissedBanners'),
    recordContentCardDismissal: (
      state,
      { payload }: PayloadAction<{ id: string; timestamp: number }>,
    ) => {
      state.dismissedContentCards[payload.id] = payload.timestamp
    },
    clearDismissedContentCards: (state, { payload }: PayloadAction<{ ids: string[] }>) => {
      for (const id of payload.ids) delete state.dismissedContentCards[id]
    },
    updateAnonymousUserNotifications: (
      state,
      { payload }: PayloadAction<{ notifications: Record<string, number> }>,
    ) => {
      Object.assign(state.anonymousUserNotifications, payload.notifications)
    },
    /** Forgets the cards that are gone. The times say nothing about it: some are those of viewing. */
    purgeAnonymousUserNotifications: (state, { payload: cardIds }: PayloadAction<string[]>) => {
      const kept = new Set([...cardIds, UPSELL_NOTIFICATION])
      for (const id of Object.keys(state.anonymousUserNotifications)) {
        if (!kept.has(id)) delete state.anonymousUserNotifications[id]
      }
    },
    setHasDismissedContactsFeatureIntroduction: set('hasDismissedContactsFeatureIntroduction'),
    setProductTourCompleted: set('productTourCompleted'),
    setHasSeenQ2Tour: set('hasSeenQ2Tour'),
    setHasSeenQ3Tour: set('hasSeenQ3Tour'),
    toggleShouldDisplayMemoTagInfo: set('shouldDisplayMemoTagInfo'),

    setCleanCacheBanner: set('showClearCacheBanner'),
    setDeepLinkUrl: set('deepLinkUrl'),
    setDeveloperMode: set('developerMode'),
  },
  extraReducers: builder =>
    builder
      .addCase(importSettings, (_, { payload }) => payload)
      .addCase(setLastSeenDevice, (state, { payload }) => {
        state.lastSeenDevice = payload.lastSeenDevice
      })
      .addCase(setLastOnboardedDevice, (state, { payload }) => {
        state.lastOnboardedDevice = payload
      })
      .addCase(addDevice, (state, { payload: device }) => {
        state.lastConnectedDevice = device
        if (!state.devicesModelList.includes(device.modelId)) {
          state.devicesModelList.push(device.modelId)
        }
      }),
})

export const {
  updateSettings,
  setTheme,
  setLanguage,
  setDiscreetMode,
  setSidebarCollapsed,
  setSelectedTimeRange,
  addStarredMarketCoins,
  removeStarredMarketCoins,
  blacklistToken,
  showToken,
  updateCurrencySettings,
  toggleMEV: setMevProtection,
  setShareAnalytics,
  setSharePersonalized,
  setAnalyticsOptInPromptAnswered,
  setAnalyticsConsentRecord,
  recordRestovaUpsellShown,
  setRestovaClicked,
  deviceInfoUpdated,
  devicePictureUpdated,
  closeUsbTroubleshooting,
  dismissBanner,
  recordContentCardDismissal,
  clearDismissedContentCards,
  updateAnonymousUserNotifications: setAnonymousUserNotifications,
  purgeAnonymousUserNotifications,
  setHasDismissedContactsFeatureIntroduction,
  setProductTourCompleted,
  setHasSeenQ2Tour,
  setHasSeenQ3Tour,
  toggleShouldDisplayMemoTagInfo: setShouldDisplayMemoTagInfo,
  setCleanCacheBanner,
  setDeepLinkUrl,
  setDeveloperMode,
} = settings.actions

function set<Field extends keyof SettingsState>(field: Field) {
  return (state: SettingsState, { payload }: PayloadAction<SettingsState[Field]>) => {
    state[field] = payload
  }
}

type ListOfIds = 'blacklistedTokenIds' | 'dismissedBanners' | 'starredMarketCoins'

function add(list: ListOfIds) {
  return (state: SettingsState, { payload: id }: PayloadAction<string>) => {
    if (!state[list].includes(id)) state[list].push(id)
  }
}

function remove(list: ListOfIds) {
  return (state: SettingsState, { payload: removed }: PayloadAction<string>) => {
    state[list] = state[list].filter(id => id !== removed)
  }
}
