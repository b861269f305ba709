import { skipToken } from '@reduxjs/toolkit/query/react'
import { useEffect, useEffectEvent } from 'react'
import { answerInTime } from '#core/async/retry.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import {
  memberCredentialsSelector,
  trustchainSelector,
} from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { useTrustchainErrorHandler, useWalletSync } from './use-wallet-sync.ts'
import { walletSyncQueries } from './wallet-sync-queries.slice.ts'

const noInstances: TrustchainMember[] = []
/** While the answer is shown: others may join, and a service that was down comes back. */
const whileShown = { pollingInterval: 30_000 }
/** Milliseconds. Then nobody waits for the answer any longer, though a late one still counts. */
const PATIENCE = 10_000
/** Milliseconds. */
const PATIENCE_AFTER_CLICK = 1000

function useQuery() {
  const getWalletSync = useWalletSync()
  const trustchain = useAppSelector(trustchainSelector)
  const pubkey = useAppSelector(memberCredentialsSelector)?.pubkey
  const isFaked = useAppSelector(walletSyncUISelector).isFaked
  if (!trustchain || !pubkey || isFaked) return skipToken
  return { getWalletSync, keyRing: `${trustchain.rootId} ${trustchain.applicationPath} ${pubkey}` }
}

export function useGetMembers() {
  const { handleError } = useTrustchainErrorHandler()
  const { currentData, isFetching, error } = walletSyncQueries.useGetMembersQuery(
    useQuery(),
    whileShown,
  )
  const handle = useEffectEvent((error: Error) => void handleError(error))
  useEffect(() => {
    if (error) handle(error as Error)
  }, [error])
  return {
    isMembersLoading: isFetching && !currentData,
    instances: currentData ?? noInstances,
    isError: Boolean(error),
    error: (error as Error | undefined) ?? null,
  }
}

/** The installations that share this one's data. */
export function useWalletSyncInstances() {
  const { isFaked, fakeInstances } = useAppSelector(walletSyncUISelector)
  const { isMembersLoading, instances, isError, error } = useGetMembers()
  return isFaked
    ? { isLoading: false, instances: fakeInstances, hasError: false, error: null }
    : { isLoading: isMembersLoading, instances, hasError: isError, error }
}

/** Whether the services answer. Without a key ring there is nothing to ask them. */
export function useTrustchainStatus() {
  const trustchain = useAppSelector(trustchainSelector)
  const status = walletSyncQueries.useGetStatusQuery(useQuery(), whileShown)
  const { isLoading, error, isUninitialized, refetch } = status
  const isSilent = useIsTimeOver(PATIENCE, status.startedTimeStamp) && isLoading
  return {
    trustchain,
    isLoading,
    isSilent,
    isError: Boolean(error),
    error: (error as Error | undefined) ?? null,
    /** Whether they answer by now, as somebody waits for it. */
    async askAgain(): Promise<boolean> {
      if (isUninitialized) return false
      tryPausedServices()
      const answer = await answerInTime(refetch(), PATIENCE_AFTER_CLICK)
      return answer?.isSuccess ?? false
    },
  }
}
