import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { MockTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/mock-trustchain-sdk.ts'
import { setTrustchain } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { WalletSyncUserStateContext } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  setWalletSyncAddInstance,
  setWalletSyncFaked,
  setWalletSyncFlow,
  setWalletSyncQrCodePinCode,
} from '#renderer/shell/store/wallet-sync-actions.ts'
import { WalletSyncActivationFlow } from './activation/wallet-sync-activation-flow.tsx'
import {
  AccountsEntryButton,
  ManagerEntryCard,
  OnboardingEntryButton,
  PostOnboardingEntryCard,
  SettingsEntryRow,
  WalletSyncBanner,
} from './entry-points/entry-views.tsx'
import type { FlowViewProps } from './flows/flow-view.ts'
import { AnalyticsPage } from './flows/wallet-sync-analytics.ts'
import type { WalletSyncFlow, WalletSyncStep } from './flows/wallet-sync-flows.ts'
import { WalletSyncManage } from './manage/wallet-sync-manage.tsx'
import { WalletSyncManageBackup } from './manage/wallet-sync-manage-backup.tsx'
import { WalletSyncManageInstancesFlow } from './manage/wallet-sync-manage-instances-flow.tsx'
import { DeviceInteractionView } from './pieces/device-interaction-view.tsx'
import { StepPage } from './pieces/step-page.tsx'
import { WalletSyncPlayground } from './playground/wallet-sync-playground.tsx'
import { DesktopInstructionsPanel, MobileQRCodePanel } from './synchronize/instructions-panels.tsx'
import { AlreadySecuredOtherSeedStep, PinCodeErrorStep } from './synchronize/pairing-ends.tsx'
import { PinCodeStep, SynchronizeModeStep } from './synchronize/pairing-steps.tsx'

const ignore = () => {}
const trustchain = { rootId: 'ab'.repeat(32), walletSyncEncryptionKey: '', applicationPath: 'm/' }

/** As large as in the drawer, at a step of its own. */
function Drawer(props: { flow: WalletSyncFlow; step: WalletSyncStep; children: ReactNode }) {
  const { flow, step, children } = props
  const [store] = useState(() => {
    const { dispatch, ...store } = createStore()
    dispatch(setWalletSyncFaked(true))
    for (const name of ['Linux office-laptop', 'Mac studio', 'My phone'])
      dispatch(setWalletSyncAddInstance({ id: name, name, permissions: 7 }))
    dispatch(setWalletSyncQrCodePinCode('024816'))
    dispatch(setTrustchain(trustchain))
    dispatch(setWalletSyncFlow({ flow, step }))
    return { dispatch, ...store }
  })
  return (
    <Provider store={store}>
      <div className="relative flex h-560 w-full flex-col overflow-hidden bg-canvas-sheet">
        {children}
      </div>
    </Provider>
  )
}

const Drawers = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-2 gap-16">{children}</div>
)

const view: FlowViewProps = { sourcePage: AnalyticsPage.Accounts }

const drawSteps = (
  flow: WalletSyncFlow,
  steps: WalletSyncStep[],
  View: (props: FlowViewProps) => ReactNode,
) => (
  <Drawers>
    {steps.map(step => (
      <Drawer key={step} flow={flow} step={step}>
        <View {...view} />
      </Drawer>
    ))}
  </Drawers>
)

export const Activation = () =>
  drawSteps(
    'Activation',
    [
      'CreateOrSynchronize',
      'ActivationLoading',
      'ActivationFinal',
      'SynchronizationFinal',
      'SynchronizationError',
    ],
    WalletSyncActivationFlow,
  )

export const Manage = () =>
  drawSteps('TalisoSyncActivated', ['TalisoSyncActivated'], () => (
    <WalletSyncManage currentPage={AnalyticsPage.SettingsGeneral} />
  ))

export const ManageWhileUploadsFail = () => (
  <WalletSyncUserStateContext
    value={{ visualPending: false, walletSyncError: new Error(), onUserRefresh: ignore }}
  >
    <Manage />
  </WalletSyncUserStateContext>
)

export const Backup = () =>
  drawSteps(
    'ManageBackup',
    ['DeleteBackup', 'BackupDeleted', 'BackupDeletionError'],
    WalletSyncManageBackup,
  )

export const Instances = () =>
  drawSteps(
    'ManageInstances',
    [
      'SynchronizedInstances',
      'InstanceSuccesfullyDeleted',
      'InstanceErrorDeletion',
      'UnsecuredTaliso',
      'AutoRemoveInstance',
    ],
    WalletSyncManageInstancesFlow,
  )

const pages: [step: WalletSyncStep, isCentered: boolean, content: ReactNode][] = [
  ['SynchronizeMode', false, <SynchronizeModeStep key="1" goToSyncWithDevice={ignore} />],
  ['SynchronizeWithQRCode', false, <MobileQRCodePanel key="2" url="talisokova://pairing?key=02" />],
  ['SynchronizeWithQRCode', false, <DesktopInstructionsPanel key="3" />],
  ['PinCode', true, <PinCodeStep key="4" />],
  ['PinCodeError', true, <PinCodeErrorStep key="5" />],
  ['AlreadySecuredOtherSeed', true, <AlreadySecuredOtherSeedStep key="6" />],
  ['DeviceAction', true, <DeviceInteractionView key="7" modelId="tavro" />],
]

export const Pairing = () => (
  <Drawers>
    {pages.map(([step, isCentered, content], index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they never change
      <Drawer key={index} flow="Synchronize" step={step}>
        <StepPage isCentered={isCentered}>{content}</StepPage>
      </Drawer>
    ))}
  </Drawers>
)

export const EntryPoints = () => (
  <div className="flex max-w-560 flex-col items-start gap-16">
    <WalletSyncBanner onPress={ignore} />
    <ManagerEntryCard onPress={ignore} />
    <SettingsEntryRow onPress={ignore} />
    <PostOnboardingEntryCard onPress={ignore} />
    <AccountsEntryButton onPress={ignore} />
    <OnboardingEntryButton onPress={ignore} />
  </div>
)

const createMockSdk = ({ trustchainApiBaseUrl: apiBaseUrl }: { trustchainApiBaseUrl: string }) =>
  new MockTrustchainSDK({ applicationId: 16, name: 'Gallery', apiBaseUrl })

export function Playground() {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <WalletSyncPlayground
        createSdk={createMockSdk}
        trustchainApiBaseUrl="https://trustchain.test"
        useProd
        setUseProd={ignore}
        walletState={{ trustchain, memberCredentials: null }}
      />
    </Provider>
  )
}
