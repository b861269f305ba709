import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import * as deviceErrors from '#core/errors/device-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { AppNotInstalled } from '#device/connect-app/open-app.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import { DeviceDeprecationScreen } from './deprecation/device-deprecation-screen.tsx'
import { BuyDeviceDialog } from './host/buy-device-dialog.tsx'
import { DeviceActionContent } from './host/device-action-content.tsx'
import type { DeviceActionStatus } from './host/device-step.ts'
import type { ShownRequest } from './shown-request.ts'
import { ChangeSwapProviderButton } from './swap/change-swap-provider-button.tsx'
import { SwapProviderTermsFooter } from './swap/swap-provider-terms-footer.tsx'

// Every state in which a device can be, as the user meets it.

const tavro: Device = { deviceId: '1', modelId: 'tavro', wired: true }
const pello: Device = { deviceId: '2', modelId: 'pelloC', wired: true }

registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadDeviceTxConfig: async () => () => [
      { type: 'address', label: 'Address', address: '0x1' },
      { type: 'amount', label: 'Amount' },
      { type: 'fees', label: 'Fees' },
      {
        type: 'address',
        label: 'Validator',
        address: '0x9858EfFD232B4033E47d90003D41EC34EcaEda94',
      },
    ],
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])

const account = makeTestAccount('0x1')
const request: ShownRequest = {
  account,
  transaction: { family: 'evm', amount: new BigNumber(0), recipient: '0x2' } as TransactionCommon,
  status: {
    errors: {},
    warnings: {},
    amount: new BigNumber('1500000000000000000'),
    estimatedFees: new BigNumber('21000000000000'),
    totalSpent: new BigNumber('1500021000000000000'),
  } satisfies TransactionStatus,
}

const calm: DeviceActionStatus = {
  device: tavro,
  error: null,
  isLoading: false,
  isLocked: false,
  unresponsive: false,
  requestQuitApp: false,
  allowManagerRequested: false,
  requestOpenApp: null,
  onRetry: () => {},
}

function Steps({ children }: { children: ReactNode }) {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <div className="grid grid-cols-2 gap-24">{children}</div>
    </Provider>
  )
}

type StepProps = {
  name: string
  status: Partial<DeviceActionStatus>
  request?: ShownRequest
  connectTroubleshootingDelayMs?: number
}

const Step = ({ name, status, ...content }: StepProps) => (
  <div className="rounded-lg border border-muted">
    <p className="p-12 body-4 text-muted">{name}</p>
    <DeviceActionContent {...content} status={{ ...calm, ...status }} payload={null} />
  </div>
)

export const Prompts = () => (
  <Steps>
    <Step name="No device" status={{ device: null }} />
    <Step
      name="No device where it can be repaired"
      status={{ device: null, onRepairModal: () => {} }}
      connectTroubleshootingDelayMs={0}
    />
    <Step name="No answer" status={{ device: pello, unresponsive: true }} />
    <Step name="Locked" status={{ isLocked: true }} />
    <Step name="Another app is open" status={{ requestQuitApp: true }} />
    <Step name="Secure connection" status={{ allowManagerRequested: true }} />
    <Step name="Open the app" status={{ device: pello, requestOpenApp: 'Ethereum' }} />
    <Step
      name="Installation"
      status={{ installingApp: { appName: 'Ethereum', progress: 0.426 } }}
    />
    <Step name="Nothing to do" status={{ isLoading: true }} />
    <Step name="A long transaction" status={{ deviceStreamingProgress: 0.3 }} />
  </Steps>
)

export const Signatures = () => (
  <Steps>
    <Step name="Transaction" status={{ deviceSignatureRequested: true }} request={request} />
    <Step
      name="Someone else’s transaction"
      status={{ device: pello, deviceSignatureRequested: true }}
      request={{ ...request, transaction: 'f86c808504a817c80082520894'.repeat(12) }}
    />
    <Step
      name="Typed data"
      status={{ signMessageRequested: { standard: 'EIP712', message: {} } }}
    />
    <Step
      name="Transaction checks"
      status={{ transactionChecksOptInTriggered: true, transactionChecksOptIn: null }}
    />
  </Steps>
)

const errors: Error[] = [
  new deviceErrors.LockedDeviceError(),
  new deviceErrors.UserRefusedOnDevice(),
  new deviceErrors.DisconnectedDeviceDuringOperation(),
  new deviceErrors.CantOpenDevice(),
  new deviceErrors.DeviceNotOnboarded(),
  new AppNotInstalled(undefined, { appNames: ['Ethereum', 'Polygon'] }),
  new deviceErrors.OutdatedApp(undefined, { managerAppName: 'Ethereum' }),
  new deviceErrors.ManagerNotEnoughSpace(undefined, { managerAppName: 'Ethereum' }),
  new deviceErrors.LatestFirmwareVersionRequired(),
  new deviceErrors.NoSuchAppOnProvider(undefined, { appName: 'Ethereum' }),
  new deviceErrors.UnsupportedFeatureError(undefined, { appName: 'Ethereum' }),
  new deviceErrors.FirmwareNotRecognized(),
  new deviceErrors.CounterfeitDevice(),
  new Error('a programming fault'),
]

export const Failures = () => (
  <Steps>
    <Step
      name="Another device"
      status={{ inWrongDeviceForAccount: { accountName: 'Ethereum 1' } }}
    />
    <Step
      name="Interrupted update"
      status={{ deviceInfo: { isBootloader: true } as DeviceActionStatus['deviceInfo'] }}
    />
    {errors.map(error => (
      <Step key={error.name} name={error.name} status={{ error }} />
    ))}
  </Steps>
)

export const Deprecation = () => (
  <Steps>
    {(['warning', 'clearSigning', 'error'] as const).map(screenName => (
      <DeviceDeprecationScreen
        key={screenName}
        screenName={screenName}
        coinName="Ethereum"
        productName="Taliso Pello A"
        date={new Date('2027-06-30')}
        displayClearSigningWarning
        onUpgrade={() => {}}
        onContinue={screenName === 'error' ? undefined : () => {}}
        onLearnMore={() => {}}
      />
    ))}
  </Steps>
)

export const Swaps = () => (
  <Steps>
    {['Swapster', 'Exodus', 'NEAR Intents'].map(providerName => (
      <SwapProviderTermsFooter
        key={providerName}
        sponsored
        providerName={providerName}
        termsOfUseUrl="https://terms.test"
      />
    ))}
    <ChangeSwapProviderButton onChangeProvider={() => {}} />
  </Steps>
)

export function NoDeviceYet() {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(openDialog('BUY_DEVICE'))
    return store
  })
  return (
    <Provider store={store}>
      <BuyDeviceDialog />
    </Provider>
  )
}
