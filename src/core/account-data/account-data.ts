import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

/** What is known of one kind of data of one account. The data itself is kept by its own reducer. */
export type AccountDataEntry = {
  /** The read that is under way. */
  request?: { id: string; queryKey: string; append: boolean }
  error?: { name: string; message: string }
  /** Of the last read that was not a further page. `readAt` in milliseconds. */
  queryKey?: string
  readAt?: number
  sourceId?: string
  nextCursor?: string
}

type Target = { kind: string; accountUUID: string }
type Requested = Target & { requestId: string; queryKey: string; append: boolean }
type Received = Target & {
  requestId: string
  data: unknown
  sourceId: string
  append: boolean
  readAt: number
  nextCursor?: string
}
type Failed = Target & { requestId: string; error: { name: string; message: string } }

export type AccountDataState = Record<string, Record<string, AccountDataEntry>>

const initialState: AccountDataState = {}

export const accountData = createSlice({
  name: 'accountData',
  initialState,
  reducers: {
    requested(state, { payload }: PayloadAction<Requested>) {
      const { kind, accountUUID, requestId: id, queryKey, append } = payload
      if (isUnsafeKey(kind) || isUnsafeKey(accountUUID)) return
      state[kind] ??= {}
      const { error: _, ...entry } = state[kind][accountUUID] ?? {}
      state[kind][accountUUID] = { ...entry, request: { id, queryKey, append } }
    },
    received(state, { payload }: PayloadAction<Received>) {
      const entry = findPending(state, payload)
      if (!entry) return
      const { sourceId, nextCursor, append, readAt } = payload
      if (!append) Object.assign(entry, { queryKey: entry.request?.queryKey, readAt })
      Object.assign(entry, { sourceId, nextCursor })
      delete entry.request
      delete entry.error
    },
    failed(state, { payload }: PayloadAction<Failed>) {
      const entry = findPending(state, payload)
      if (!entry) return
      entry.error = payload.error
      delete entry.request
    },
  },
})

export const {
  requested: accountDataRequested,
  received: accountDataReceived,
  failed: accountDataFailed,
} = accountData.actions

export function selectAccountData(
  state: { accountData: AccountDataState },
  kind: string,
  accountUUID: string,
): AccountDataEntry | undefined {
  return isUnsafeKey(kind) ? undefined : state.accountData[kind]?.[accountUUID]
}

/** A late answer to an older request changes nothing. */
function findPending(
  state: AccountDataState,
  { kind, accountUUID, requestId }: Target & { requestId: string },
): AccountDataEntry | undefined {
  const entry = isUnsafeKey(kind) ? undefined : state[kind]?.[accountUUID]
  return entry?.request?.id === requestId ? entry : undefined
}

/** Keys that every object has. */
function isUnsafeKey(key: string): boolean {
  return key in Object.prototype
}
