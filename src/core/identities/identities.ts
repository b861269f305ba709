import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { v4 as uuid } from 'uuid'
import { DatadogId, DeviceId, isValidIdentityString, PortfolioId, UserId } from './identity-ids.ts'

export type PushDevicesSyncState = 'synced' | 'unsynced'

export type IdentitiesState = {
  userId: UserId
  datadogId: DatadogId
  portfolioId: PortfolioId
  deviceIds: DeviceId[]
  pushDevicesSyncState: PushDevicesSyncState
  /** The service that knows the device ids, once it does. */
  pushDevicesServiceUrl: string | null
}

/** As stored: unusable ids are replaced when they are read. */
export type PersistedIdentities = {
  userId?: unknown
  datadogId?: unknown
  portfolioId?: unknown
  deviceIds?: unknown[]
  pushDevicesSyncState?: PushDevicesSyncState
  pushDevicesServiceUrl?: string | null
}

const initialState: IdentitiesState = {
  userId: new UserId(),
  datadogId: new DatadogId(),
  portfolioId: new PortfolioId(),
  deviceIds: [],
  pushDevicesSyncState: 'synced',
  pushDevicesServiceUrl: null,
}

export const identities = createSlice({
  name: 'identities',
  initialState,
  reducers: {
    initFromPersisted: {
      prepare: (stored: PersistedIdentities) => ({ payload: restore(stored) }),
      reducer: (_state, { payload }: PayloadAction<IdentitiesState>) => payload,
    },
    importFromLegacy: {
      prepare: ({ userId, datadogId }: { userId: string; datadogId?: string }) => ({
        payload: restore({ userId, datadogId }),
      }),
      reducer: (_state, { payload }: PayloadAction<IdentitiesState>) => payload,
    },
    initFromScratch: {
      prepare: () => ({ payload: restore({ userId: uuid() }) }),
      reducer: (_state, { payload }: PayloadAction<IdentitiesState>) => payload,
    },
    markSyncCompleted(state, { payload }: PayloadAction<string>) {
      state.pushDevicesSyncState = 'synced'
      state.pushDevicesServiceUrl = payload
    },
  },
})

/** Fresh ids are made here and not in a reducer, which must give the same result each time. */
function restore(stored: PersistedIdentities): IdentitiesState {
  const isUserKnown = isValidIdentityString(stored.userId)
  return {
    userId: new UserId(usableOrFresh(stored.userId)),
    datadogId: new DatadogId(usableOrFresh(stored.datadogId)),
    portfolioId: new PortfolioId(usableOrFresh(stored.portfolioId)),
    deviceIds: (stored.deviceIds ?? []).filter(isValidIdentityString).map(id => new DeviceId(id)),
    pushDevicesSyncState: isUserKnown ? (stored.pushDevicesSyncState ?? 'synced') : 'unsynced',
    pushDevicesServiceUrl: stored.pushDevicesServiceUrl ?? null,
  }
}

function usableOrFresh(id: unknown): string {
  return isValidIdentityString(id) ? id : uuid()
}

export function toPersistedIdentities(state: IdentitiesState): PersistedIdentities {
  return {
    ...state,
    userId: state.userId.exportForPersistence(),
    datadogId: state.datadogId.exportForPersistence(),
    portfolioId: state.portfolioId.exportForPersistence(),
    deviceIds: state.deviceIds.map(id => id.exportForPersistence()),
  }
}

export function selectUserId(state: { identities: IdentitiesState }): UserId {
  return state.identities.userId
}
