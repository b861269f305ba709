import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getNetworkId } from '../assets/offered-assets.ts'
import { ConnectYourDeviceStep } from './device/connect-your-device-step.tsx'
import type { AddAccountStep } from './flow/add-account-steps.ts'
import { AnimatedScreen, useLeaving } from './flow/animated-screen.tsx'
import { BackButton } from './flow/back-button.tsx'
import {
  type AddAccountFlow,
  type AddAccountInput,
  useAddAccountFlow,
} from './flow/use-add-account-flow.ts'
import { AccountsAddedBackground } from './frame/accounts-added-background.tsx'
import { AccountsAddedStep } from './result/accounts-added-step.tsx'
import { AccountsWarningStep } from './result/accounts-warning-step.tsx'
import { EditAccountNameStep } from './result/edit-account-name-step.tsx'
import { FundAccountStep } from './result/fund-account-step.tsx'
import { SelectAccountStep } from './result/select-account-step.tsx'
import { AddAccountScanStep } from './scan/add-account-scan-step.tsx'

/** From the connected device to accounts that the wallet knows. Stands in the side drawer. */
export function AddAccountDrawer(input: AddAccountInput) {
  const flow = useAddAccountFlow(input)
  const { currentStep, navigationDirection, visit, warningReason, goBack } = flow
  const current = { step: currentStep, visit }
  const leaving = useLeaving(current)
  return (
    <>
      <AccountsAddedBackground currentStep={currentStep} warningReason={warningReason} />
      {goBack && <BackButton onBackClick={goBack} />}
      <div className="relative min-h-0 grow">
        {[leaving, current].map(
          screen =>
            screen && (
              <AnimatedScreen
                key={screen.visit}
                screenKey={screen.step}
                direction={navigationDirection}
                isLeaving={screen === leaving}
              >
                {drawStep(screen.step, flow)}
              </AnimatedScreen>
            ),
        )}
      </div>
    </>
  )
}

function drawStep(step: AddAccountStep, flow: AddAccountFlow) {
  const { currency, accounts, chosen, proceed, close } = flow
  const coin = getCryptoCurrencyById(getNetworkId(currency))
  switch (step) {
    case 'CONNECT_YOUR_DEVICE':
      return (
        <ConnectYourDeviceStep
          currency={coin}
          analyticsPropertyFlow="add account"
          onConnect={({ device }) => flow.scan(device.deviceId)}
        />
      )
    case 'SCAN_ACCOUNTS':
      return (
        <AddAccountScanStep
          currency={coin}
          deviceId={flow.deviceId}
          onAdded={accounts => flow.showResult(accounts)}
          onNothingToAdd={(reason, accounts) => flow.showResult(accounts, reason)}
          onExistingSelected={flow.selectExisting}
          onRetry={flow.connect}
        />
      )
    case 'ACCOUNTS_ADDED':
      return (
        <AccountsAddedStep
          accounts={accounts}
          onEdit={flow.editName}
          proceed={proceed}
          onClose={close}
        />
      )
    case 'ACCOUNTS_WARNING':
      return (
        flow.warningReason && (
          <AccountsWarningStep
            reason={flow.warningReason}
            currency={coin}
            accounts={accounts}
            proceed={proceed}
            onClose={close}
          />
        )
      )
    case 'EDIT_ACCOUNT_NAME':
      return chosen && <EditAccountNameStep account={chosen} navigateBack={() => flow.goBack?.()} />
    case 'SELECT_ACCOUNT':
      return <SelectAccountStep accounts={accounts} onSelected={flow.selectAccount} />
    case 'FUND_ACCOUNT':
      return (
        chosen && (
          <FundAccountStep
            currency={currency}
            actions={flow.fundingActions}
            onAction={({ run }) => run(chosen)}
          />
        )
      )
  }
}
