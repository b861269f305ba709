import { useState } from 'react'
import { getEnv } from '#core/env/env.ts'
import { useEnv } from '#core/env/use-env.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import { trustchainStoreSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { WalletSyncPlayground, type WalletSyncPlaygroundProps } from './wallet-sync-playground.tsx'

const createSdk: WalletSyncPlaygroundProps['createSdk'] = ({ trustchainApiBaseUrl }) =>
  createTrustchainSDK(
    Boolean(getEnv('MOCK')),
    { applicationId: 16, name: 'Playground', apiBaseUrl: trustchainApiBaseUrl },
    withDevice,
  )

/** Begins with the wallet's own key ring. What is done to it there happens to all its members. */
export function WalletSyncPlaygroundHost() {
  const prod = useEnv('TRUSTCHAIN_API_PROD')
  const staging = useEnv('TRUSTCHAIN_API_STAGING')
  const [useProd, setUseProd] = useState(!staging)
  const trustchainApiBaseUrl = useProd ? prod : staging
  return (
    <WalletSyncPlayground
      createSdk={createSdk}
      trustchainApiBaseUrl={trustchainApiBaseUrl}
      useProd={useProd}
      setUseProd={setUseProd}
      walletState={useAppSelector(trustchainStoreSelector)}
    />
  )
}
