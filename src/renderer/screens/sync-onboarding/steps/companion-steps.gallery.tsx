import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { Tavro } from '#design/norva/icons/icon-set.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { DeviceLanguageInstallStep } from './device-language-install-step.tsx'
import { SecureCryptoStep } from './secure-crypto-step.tsx'
import {
  DruskBackupStep,
  DruskRestoreStep,
  NewSeedStep,
  RestoreChoiceStep,
  SeedSelectionStep,
} from './seed/seed-steps.tsx'
import { AllowSecureChannelDrawer } from './software-check/allow-secure-channel-drawer.tsx'
import { DeviceNotGenuineDrawer } from './software-check/device-not-genuine-drawer.tsx'
import { GenuineCheckErrorDrawer } from './software-check/genuine-check-error-drawer.tsx'
import { SoftwareCheckExitWarningDrawer } from './software-check/software-check-exit-warning-drawer.tsx'
import { WalletSyncStep } from './wallet-sync-step.tsx'

const device = { productName: 'Taliso Tavro', deviceIcon: Tavro }
const ignore = () => {}

function Panels({ children, className }: { children: ReactNode[]; className: string }) {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <div className="grid grid-cols-2 items-start gap-16">
        {children.map((child, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change
          <div key={index} className={className}>
            {child}
          </div>
        ))}
      </div>
    </Provider>
  )
}

export const Companion = () => (
  <Panels className="rounded-md border border-muted bg-surface p-16">
    <SeedSelectionStep {...device} druskSupported />
    <RestoreChoiceStep {...device} druskSupported />
    <NewSeedStep {...device} />
    <DruskBackupStep {...device} />
    <DruskRestoreStep {...device} />
    <WalletSyncStep
      isTalisoSyncActive={false}
      deviceName="Taliso Tavro"
      seedConfiguration="new_seed"
      handleContinue={ignore}
    />
    <SecureCryptoStep seedConfiguration="new_seed" handleComplete={ignore} />
  </Panels>
)

export const Drawers = () => (
  <Panels className="flex h-560 flex-col bg-surface">
    <AllowSecureChannelDrawer deviceModelId="tavro" />
    <GenuineCheckErrorDrawer error={{ message: 'not found entity' }} onClickRetry={ignore} />
    <GenuineCheckErrorDrawer error={{ name: 'CantOpenDevice' }} onClickRetry={ignore} />
    <DeviceNotGenuineDrawer productName="Taliso Tavro" />
    <SoftwareCheckExitWarningDrawer deviceModelId="tavro" onClose={ignore} onClickExit={ignore} />
    <DeviceLanguageInstallStep
      currentLanguage="fr"
      analyticsContext="Gallery"
      deviceModelInfo={{ modelId: 'tavro' }}
      onClose={ignore}
      onSuccess={ignore}
      onError={ignore}
    />
  </Panels>
)
