import { expect, test } from 'vitest'
import { identities, toPersistedIdentities } from './identities.ts'
import { isNilUserId } from './identity-ids.ts'

const { initFromPersisted, initFromScratch } = identities.actions
const uuid4 = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/

test('stored identities survive a restart, unusable ones are replaced', () => {
  const initial = identities.getInitialState()
  expect(isNilUserId(initial.userId)).toBe(true)

  const fresh = identities.reducer(initial, initFromScratch())
  const stored = toPersistedIdentities(fresh)
  expect(stored.userId).toMatch(uuid4)
  const restored = identities.reducer(initial, initFromPersisted(stored))
  expect(toPersistedIdentities(restored)).toEqual(stored)

  const repaired = identities.reducer(initial, initFromPersisted({ ...stored, userId: ' ' }))
  expect(toPersistedIdentities(repaired)).toMatchObject({
    userId: expect.stringMatching(uuid4),
    datadogId: stored.datadogId,
    pushDevicesSyncState: 'unsynced',
  })
})

test('an identity does not show its text by accident', () => {
  const state = identities.reducer(undefined, initFromScratch())
  const text = state.userId.exportUserIdForUserLogs()
  expect(`${state.userId} ${JSON.stringify(state)}`).not.toContain(text)
})
