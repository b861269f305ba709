import { useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useFeeProblem } from '#renderer/screens/flow-frame/fees/use-fee-problem.ts'
import type { SendFlowDescriptor } from '../../flow/currency/send-flow-descriptor.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import type { FeeLineProps } from './fee-line.tsx'
import { buildFeePresetPatch, FEE_PRESET_IDS, getFeesStrategy } from './fee-presets.ts'
import type { FeeSelectorModel } from './fee-selector.tsx'
import { useFeePresetValues } from './use-fee-preset-values.ts'
import { useFeeTexts } from './use-fee-texts.ts'

type Options = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  bridgePending: boolean
  uiConfig: SendFlowDescriptor
  updateTransaction: SendTransactionActions['updateTransaction']
  onCustomFees(): void
  onCoinControl?: (() => void) | undefined
}

export type NetworkFees = Pick<
  FeeLineProps,
  | 'feesRowLabel'
  | 'feesRowValue'
  | 'feesRowSecondaryValue'
  | 'feesRowStrategyLabel'
  | 'feeProblem'
  | 'feeSelector'
>

/** What the network takes, and what the user can do about it. */
export function useNetworkFees(o: Options): NetworkFees {
  const { t } = useTranslation()
  const { hasCustomFees, hasFeePresets } = o.uiConfig
  const strategy = hasFeePresets || hasCustomFees ? getFeesStrategy(o.transaction) : null
  const { displayFeesValue, secondaryFeesValue } = useFeeTexts(
    getMainAccount(o.account, o.parentAccount),
    o.status,
  )
  return {
    feesRowLabel: t('newSendFlow.fees.label'),
    feesRowValue: displayFeesValue,
    feesRowSecondaryValue: secondaryFeesValue,
    feesRowStrategyLabel: t(`newSendFlow.fees.strategies.${strategy ?? 'none'}`),
    feeProblem: useFeeProblem(o),
    feeSelector: useFeeSelector(o, strategy),
  }
}

function useFeeSelector(o: Options, selectedId: string | null): FeeSelectorModel | undefined {
  const { account, parentAccount, transaction, bridgePending, uiConfig, updateTransaction } = o
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const bridge = useAccountBridge(account, parentAccount)
  const hasAmount = !!transaction.useAllAmount || transaction.amount.gt(0)
  const presetIds = listPresets(uiConfig.hasFeePresets, selectedId)
  const isShown = isOpen && presetIds.length > 0 && hasAmount && !bridgePending
  const values = useFeePresetValues({ account, parentAccount, transaction, presetIds, isShown })

  function writePrice(presetId: string): string {
    if (!hasAmount) return t('newSendFlow.fees.afterAmount')
    const value = values?.[presetId]
    // Where fees are tiny, they all round to the same money.
    return value ? [value.fiat, value.crypto].filter(Boolean).join(' · ') : values ? '-' : '…'
  }

  const { hasFeePresets, hasCustomFees, hasCoinControl } = uiConfig
  const onCustomFees = hasCustomFees ? o.onCustomFees : undefined
  const coinControl = sendFeatures.getCoinControl(getMainAccount(account, parentAccount).currency)
  const isCoinControlOffered = hasCoinControl && (coinControl?.isOffered?.(transaction) ?? true)
  const onCoinControl = isCoinControlOffered ? o.onCoinControl : undefined
  if (!hasFeePresets && !onCustomFees && !onCoinControl) return undefined
  return {
    selectedId,
    onOpenChange: setOpen,
    onCustomFees,
    onCoinControl,
    presets: presetIds.map(id => ({
      id,
      label: t(`newSendFlow.fees.strategies.${id}`),
      price: writePrice(id),
    })),
    onSelect: presetId =>
      updateTransaction(latest =>
        bridge.updateTransaction(latest, buildFeePresetPatch(presetId, latest)),
      ),
  }
}

/** Without a choice of speeds, whoever has set a fee can still go back to the network's own. */
function listPresets(hasFeePresets: boolean, selectedId: string | null) {
  if (hasFeePresets) return FEE_PRESET_IDS
  return selectedId === 'custom' ? (['medium'] as const) : []
}
