import {
  accountDataFailed,
  accountDataReceived,
  accountDataRequested,
  selectAccountData,
} from '#core/account-data/account-data.ts'
import type {
  AccountDataOptions,
  AccountDataRouter,
} from '#core/account-data/account-data-router.ts'
import type { AccountDescriptor } from '#core/account-data/account-entries.ts'
import { stableStringify } from '#core/encoding/stable-json.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

type Target = { kind: string; descriptor: AccountDescriptor; accountUUID: string }
type Host = Pick<AppStore, 'dispatch' | 'getState'> & { router: AccountDataRouter }

/** Gives the data, unless it failed or a newer read has taken over. The store tells how it went. */
export async function readAccountData(
  { dispatch, getState, router }: Host,
  { kind, descriptor, accountUUID }: Target,
  append: boolean,
  options: AccountDataOptions = {},
): Promise<unknown> {
  const requestId = crypto.randomUUID()
  const request = { kind, accountUUID, requestId }
  const queryKey = stableStringify(options.query) ?? ''
  dispatch(accountDataRequested({ ...request, queryKey, append }))
  const isCurrent = () =>
    selectAccountData(getState(), kind, accountUUID)?.request?.id === requestId
  try {
    const { data, sourceId } = await router.read(kind, descriptor, options)
    if (!isCurrent()) return undefined
    const nextCursor = readCursor(data)
    dispatch(
      accountDataReceived({
        ...request,
        data,
        sourceId,
        append,
        readAt: Date.now(),
        ...(nextCursor !== undefined && { nextCursor }),
      }),
    )
    return data
  } catch (error) {
    const { name, message } = toError(error)
    dispatch(accountDataFailed({ ...request, error: { name, message } }))
  }
}

function readCursor(data: unknown): string | undefined {
  const { nextCursor } = (data ?? {}) as { nextCursor?: unknown }
  return typeof nextCursor === 'string' ? nextCursor : undefined
}
