// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { DBNotStoredYet } from '#main/database/database-errors.ts'
import { restoreStore } from '#renderer/shell/persistence/restore-store.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { getWalletSync } from './wallet-sync-service.ts'

it('joins no key ring with credentials that the disk does not take', async () => {
  startFakeMainProcess({
    setKey() {
      throw new DBNotStoredYet()
    },
  })
  const store = createStore()
  await store.dispatch(restoreStore())
  await expect(getWalletSync(store).join('', {})).rejects.toMatchObject({ name: 'DBNotStoredYet' })
})

it('leaves stored credentials alone that it could not read', async () => {
  const setKey = vi.fn()
  startFakeMainProcess({
    setKey,
    getKey(_, keyPath) {
      if (keyPath === 'trustchain') throw new Error('the disk does not answer')
    },
  })
  const store = createStore()
  await store.dispatch(restoreStore())
  await expect(getWalletSync(store).join('', {})).rejects.toThrow('memberCredentials is not set')
  expect(setKey).not.toHaveBeenCalledWith('app', 'trustchain', expect.anything())
})
