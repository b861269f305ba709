import { useMemo } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { track } from '#core/analytics/track.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { familySendReceiveSupport } from '#core/coin-modules/send-features.ts'
import { parseCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { getSendFlowDescriptor } from '../../flow/currency/send-flow-descriptor.ts'
import { buildSendAnalyticsProperties } from '../../flow/session/send-analytics-properties.ts'
import { shouldSkipRecipientStep } from '../../flow/skip-recipient-step.ts'
import { SEND_FLOW_SOURCE } from '../../flow/steps.ts'
import { useNewSendFlowFeature } from '../../flow/use-new-send-flow-feature.ts'
import { openSendFlowDialog } from '../send-flow.slice.ts'
import type { SendParams } from './send-params.ts'

/** All of it optional. What only one of the dialogs knows is passed on to it. */
export type OpenSendParams = Omit<SendParams, 'amount'> & {
  /** In the smallest unit. */
  amount?: BigNumber | string | undefined
  /** In whole coins, as links have it: what it comes to depends on the account. */
  coins?: string | undefined
  source?: string | undefined
  fromMAD?: boolean | undefined
  /** Among which the user chooses an account. */
  currencyIds?: readonly string[] | undefined
  categories?: string[] | undefined
  onClose?: (() => void) | undefined
}

/** Opens the dialog that serves the account. Without one, the user is asked for it first. */
export function useOpenSendFlow(): { openSend(params?: OpenSendParams): void } {
  const { dispatch, getState } = useAppStore()
  const newFlow = useNewSendFlowFeature()
  const { openAssetAndAccount } = useOpenAssetAndAccount()

  return useMemo(() => {
    const { isEnabledForFamily } = newFlow

    function isInNewFlow(account: AccountLike, parentAccount?: Account | null): boolean {
      const family = newFlow.getFamilyFromAccount(account, parentAccount)
      const currency = newFlow.getCurrencyFromAccount(account, parentAccount)
      return (
        isEnabledForFamily(family, currency?.id) ||
        (isEnabledForFamily(family) && getSendFlowDescriptor(currency).hasBalanceTypeStep)
      )
    }

    function askForAccount({ currencyIds = [], categories, ...params }: OpenSendParams): void {
      const { source } = params
      const isForContact = source === SEND_FLOW_SOURCE.PAY && shouldSkipRecipientStep(params)
      openAssetAndAccount({
        currencies: [...currencyIds],
        areCurrenciesFiltered: currencyIds.length > 0,
        categories,
        isToSend: true,
        uiUseCase: isForContact ? 'pay' : undefined,
        drawerConfiguration: {
          assets: { rightElement: 'balance' },
          networks: { rightElement: 'balance' },
        },
        flow: 'send',
        source,
        onCancel: params.onClose,
        onSuccess(account, parentAccount) {
          const isNew = isInNewFlow(account, parentAccount)
          void track('button_clicked', {
            ...buildSendAnalyticsProperties(account, parentAccount, isNew, source),
            button: 'send',
            buttonLocation: 'quick_action',
            page: 'MAD',
          })
          openSend({ ...params, account, parentAccount })
        },
      })
    }

    function openSend(given: OpenSendParams = {}): void {
      setTrackingSource(AnalyticsFlowLocation.sendModal)
      const { currencyIds, categories, coins, onClose, ...params } = given
      const { account, parentAccount } = params
      const isInClassicDialog = accountsSelector(getState()).some(canSend) && !isEnabledForFamily()
      // The older dialog would begin with any account, and pay in the wrong coin.
      if (!account && (currencyIds || !isInClassicDialog)) {
        askForAccount(given)
        return
      }

      const amount = readAmount(given)
      // The newer dialog would drop a transaction that a family has prepared.
      if (account && !params.transaction && isInNewFlow(account, parentAccount)) {
        const { fromMAD = false } = params
        const data = { ...params, fromMAD, amount: amount?.toFixed() }
        dispatch(openSendFlowDialog({ params: data, onClose }))
      } else {
        dispatch(openModal('MODAL_SEND', { ...params, amount, onClose }))
      }
    }

    return { openSend }
  }, [dispatch, getState, newFlow, openAssetAndAccount])
}

const canSend = (account: Account): boolean =>
  familySendReceiveSupport(getFamilyOfAccount(account)).send

function readAmount({ amount, coins, account }: OpenSendParams): BigNumber | undefined {
  if (amount !== undefined) return new BigNumber(amount)
  if (!coins || !account) return undefined
  return parseCurrencyUnit(getAccountCurrency(account).units[0], coins)
}
