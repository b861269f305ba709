// @vitest-environment jsdom
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import {
  setMemberCredentials,
  setTrustchain,
} from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { useWalletSyncInstances } from './use-wallet-sync-instances.ts'
import { getWalletSync } from './wallet-sync-service.ts'

afterEach(cleanup)

it('asks the service once for the members, however often it is drawn', async () => {
  startFakeMainProcess({})
  const store = createStore()
  const member = createMemberCredentials()
  store.dispatch(setMemberCredentials(member))
  const applicationPath = "m/0'/16'/0'"
  store.dispatch(setTrustchain({ rootId: 'aa', walletSyncEncryptionKey: 'bb', applicationPath }))
  const members = [{ id: member.pubkey, name: 'Studio', permissions: 1 }]
  const getMembers = vi.spyOn(getWalletSync(store), 'getMembers').mockResolvedValue(members)

  const wrapper = ({ children }: { children: ReactNode }) =>
    createElement(Provider, { store, children })
  const { result, rerender } = renderHook(useWalletSyncInstances, { wrapper })
  await waitFor(() => expect(result.current.instances).toEqual(members))
  rerender()
  await new Promise(resolve => setTimeout(resolve, 50)) // time for what must not come
  expect(getMembers).toHaveBeenCalledOnce()
})
