import { identities, type PersistedIdentities } from '#core/identities/identities.ts'
import { isValidIdentityString } from '#core/identities/identity-ids.ts'
import { getKey } from '#renderer/shell/persistence/database.ts'
import { keepStored } from '#renderer/shell/persistence/keep-stored.ts'
import { storedIdentities } from '#renderer/shell/persistence/stored-parts.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

const { importFromLegacy, initFromPersisted, initFromScratch } = identities.actions

/** Resolves to true when this installation has no identities yet. */
export async function initIdentities({ dispatch }: Pick<AppStore, 'dispatch'>): Promise<boolean> {
  const stored = await getKey<PersistedIdentities>('app', 'identities')
  const isComplete =
    isValidIdentityString(stored?.userId) && isValidIdentityString(stored?.datadogId)
  const legacy = isComplete ? null : await readLegacyIdentity()
  keepStored(storedIdentities)
  if (stored) {
    dispatch(initFromPersisted(withLegacy(stored, legacy)))
    return false
  }
  if (legacy) {
    dispatch(importFromLegacy(legacy))
    return false
  }
  dispatch(initFromScratch())
  return true
}

type LegacyIdentity = { userId: string; datadogId?: string }

/** Where versions before the identities kept the user's id. */
export async function readLegacyIdentity(): Promise<LegacyIdentity | null> {
  const { id, datadogId } =
    (await getKey<{ id?: unknown; datadogId?: unknown }>('app', 'user')) ?? {}
  if (isValidIdentityString(id)) {
    return { userId: id, ...(isValidIdentityString(datadogId) && { datadogId }) }
  }
  const userId = globalThis.localStorage?.getItem('userId')
  return isValidIdentityString(userId) ? { userId } : null
}

function withLegacy(
  stored: PersistedIdentities,
  legacy: LegacyIdentity | null,
): PersistedIdentities {
  const { userId, datadogId, deviceIds } = stored
  return {
    ...stored,
    userId: isValidIdentityString(userId) ? userId : legacy?.userId,
    datadogId: isValidIdentityString(datadogId) ? datadogId : legacy?.datadogId,
    deviceIds: Array.isArray(deviceIds) ? deviceIds : [],
  }
}
