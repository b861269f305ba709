import { useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import { useSendFlowNavigation, useSendFlowState } from '../flow/flow-context.tsx'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { feeAsset, makeFakeSeam } from './rent/fake-seam.ts'
import { useSponsoredFee } from './sponsored-fee.ts'
import { SponsoredFeeProvider } from './sponsored-fee-provider.tsx'
import { FeePaymentStep } from './steps/fee-payment-step.tsx'
import { SponsoredFailureStep } from './steps/sponsored-failure-step.tsx'
import { SponsoredPollingStep } from './steps/sponsored-polling-step.tsx'
import { SponsoredRentSignatureStep } from './steps/sponsored-rent-signature-step.tsx'

// The steps between the amount and the signature of a transfer whose fee is sponsored.

setEnv('MOCK', 'gallery')
const seam = makeFakeSeam()
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
    loadLocalApi: async () => ({ craftTransactionData: async () => ({ type: 'none' }) }),
    loadBridgeApi: async () => ({ getAssetFromToken: () => feeAsset }),
    loadSponsoredApi: async () => seam,
  } as unknown as CoinModuleDescriptor,
])

const tokens = new BigNumber(10_000_000)
const parent = makeTestAccount('0xSender', { balance: new BigNumber(1e18) })
const account = makeTestTokenAccount(parent, { balance: tokens, spendableBalance: tokens })
const parentAccount = { ...parent, subAccounts: [account] }

function Amount() {
  const { navigation } = useSendFlowNavigation()
  const { available, isSelected, amounts, startRent } = useSponsoredFee()
  const { transaction } = useSendFlowState().state.transaction
  return (
    <>
      <DialogBody>
        <p className="py-24 text-center body-2">
          {transaction?.amount.toFixed()}, fee{' '}
          {isSelected ? amounts?.sponsored.value : amounts?.standard.value}
        </p>
      </DialogBody>
      <DialogFooter>
        <ActionButton
          size="sm"
          appearance="gray"
          disabled={!available}
          data-testid="fee"
          onClick={() => navigation.goToStep('FEE_PAYMENT')}
        >
          Fee
        </ActionButton>
        <ActionButton size="sm" disabled={!isSelected} data-testid="send" onClick={startRent}>
          Send
        </ActionButton>
      </DialogFooter>
    </>
  )
}

const Signature = () => <DialogBody>The device signs the transfer</DialogBody>

const stepRegistry = {
  AMOUNT: Amount,
  FEE_PAYMENT: FeePaymentStep,
  SPONSORED_RENT_SIGNATURE: SponsoredRentSignatureStep,
  SPONSORED_POLLING: SponsoredPollingStep,
  SPONSORED_FAILURE: SponsoredFailureStep,
  SIGNATURE: Signature,
}

function Flow(members: Partial<EnergyRentSeam>) {
  const [store] = useState(() => {
    Object.assign(seam, makeFakeSeam(members))
    const store = createStore()
    store.dispatch(accountsLoaded({ accounts: [parentAccount], accountsUserData: [] }))
    return store
  })
  const initParams = {
    account,
    parentAccount,
    recipient: '0xShop',
    amount: '5000000',
    skipRecipientStep: true,
  }
  return (
    <Provider store={store}>
      <SendFlowRoot initParams={initParams} onClose={() => {}} stepRegistry={stepRegistry}>
        <SendFlowSessionProvider>
          <SponsoredFeeProvider>
            <SendFlowDialogBody isOpen />
          </SponsoredFeeProvider>
        </SendFlowSessionProvider>
      </SendFlowRoot>
    </Provider>
  )
}

export const Rent = () => <Flow />
export const PriceRises = () => (
  <Flow
    craftEnergyRentTransaction={() => Promise.reject(new Error('too expensive'))}
    classifyRentOrderError={() => ({
      reason: 'priceAboveApproved',
      offered: { asset: feeAsset, amount: 2_500_000n },
    })}
  />
)
export const OrderFails = () => (
  <Flow craftEnergyRentTransaction={() => Promise.reject(new Error('no answer'))} />
)
