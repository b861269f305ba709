import { getMainAccount } from '#core/accounts/account-parts.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useGetFunds } from '../../amount/review/use-get-funds.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import { CoinControlStep } from './coin-control-step.tsx'

/** The screen of `COIN_CONTROL`. */
export function CoinControlContainer() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction } = state.transaction
  return (
    account &&
    transaction && (
      <Connected account={account} parentAccount={parentAccount} transaction={transaction} />
    )
  )
}

type Sending = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
}

function Connected(sending: Sending) {
  const { state, uiConfig } = useSendFlowState()
  const { status, bridgePending, bridgeError } = state.transaction
  const { transaction: transactionActions } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const mainAccount = getMainAccount(sending.account, sending.parentAccount)
  const coinControl = sendFeatures.getCoinControl(mainAccount.currency)
  const onGetFunds = useGetFunds(mainAccount)
  return (
    coinControl && (
      <CoinControlStep
        {...sending}
        status={status}
        bridgePending={bridgePending}
        bridgeError={bridgeError}
        uiConfig={uiConfig}
        transactionActions={transactionActions}
        coinControl={coinControl}
        onReview={() => navigation.goToStep('SIGNATURE')}
        onSelectCustomFees={() => navigation.goToStep('CUSTOM_FEES')}
        onGetFunds={onGetFunds}
      />
    )
  )
}
