import { createApi, fakeBaseQuery } from '@reduxjs/toolkit/query/react'
import { toError } from '#core/errors/typed-error.ts'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import { findTrustchainRemedy } from '#packages/wallet-sync/platform-wallet-sync/trustchain-remedy.ts'
import type { WalletSync } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync.ts'

/** The key ring as the store has it. Answers about an earlier one are of no use. */
type Query = { getWalletSync(): WalletSync; keyRing: string }

/** What the services say of the key ring that this installation is in. */
export const walletSyncQueries = createApi({
  reducerPath: 'walletSyncQueries',
  baseQuery: fakeBaseQuery<Error>(),
  serializeQueryArgs: ({ endpointName, queryArgs }) =>
    `${endpointName} ${(queryArgs as Query).keyRing}`,
  refetchOnFocus: true,
  refetchOnReconnect: true,
  refetchOnMountOrArgChange: true,
  endpoints: build => ({
    getMembers: build.query<TrustchainMember[], Query>({
      queryFn: ({ getWalletSync }) => settle(async () => getWalletSync().getMembers()),
    }),

    /** Fails while a service is out of reach. */
    getStatus: build.query<'reachable', Query>({
      queryFn: ({ getWalletSync }) =>
        settle<'reachable'>(async () => {
          const walletSync = getWalletSync()
          const { trustchainSdk, cloudSync } = walletSync
          const { trustchain, memberCredentials } = walletSync.getMember()
          try {
            await trustchainSdk.withAuth(trustchain, memberCredentials, jwt =>
              cloudSync.api.fetchData(jwt, cloudSync.slug, 0, trustchain),
            )
          } catch (error) {
            // Then it did answer, and what it says is for the list of members.
            if (!findTrustchainRemedy(error)) throw error
          }
          return 'reachable'
        }),
    }),
  }),
})

async function settle<Data>(job: () => Promise<Data>): Promise<{ data: Data } | { error: Error }> {
  try {
    return { data: await job() }
  } catch (thrown) {
    return { error: toError(thrown) }
  }
}
