import { useMemo, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { CustomFeeField, FeeAssetOption } from '#core/model/send-features.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import { useFeeTexts } from '../fees/use-fee-texts.ts'
import type { CustomFeesViewProps } from './custom-fees-view.tsx'
import type { FeeAssetChoice } from './fee-asset-select.tsx'
import { readFee } from './fee-text.ts'
import { useDraftStatus } from './use-draft-status.ts'
import { useFeeInputs } from './use-fee-inputs.ts'

type Options = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  transactionActions: Pick<SendTransactionActions, 'updateTransaction'>
  onConfirm(): void
  /** The family is still completing the transaction. */
  areEffectsLoading: boolean
}

/** Nothing of what is typed reaches the transaction before the user confirms it. */
export function useCustomFees(o: Options): CustomFeesViewProps {
  const { account, parentAccount, transaction } = o
  const { t } = useTranslation()
  const bridge = useAccountBridge(account, parentAccount)
  const mainAccount = getMainAccount(account, parentAccount)
  const { listFields, assets } = sendFeatures.getCustomFees(mainAccount.currency) ?? {}
  const [typed, setTyped] = useState<Record<string, string>>({})
  const [assetId, setAssetId] = useState<string>()
  const type = (key: string, text: string) => setTyped(latest => ({ ...latest, [key]: text }))

  const fields = listFields?.({ account: mainAccount, transaction }) ?? []
  const changes = {
    ...(assetId && assets?.buildSelectionPatch(assetId, { account: mainAccount })),
    ...buildFeePatch(fields, typed),
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the changes follow from these
  const draft = useMemo(
    () => bridge.updateTransaction(transaction, changes),
    [bridge, transaction, typed, assetId],
  )
  const { status, isPending } = useDraftStatus({
    bridge,
    mainAccount,
    transaction: draft,
    status: o.status,
  })
  const inputs = useFeeInputs(fields, typed, status)
  const isIncomplete = inputs.some(({ value, error }) => !value || error)
  const { displayFeesValue, secondaryFeesValue } = useFeeTexts(mainAccount, status)

  return {
    inputs,
    onInputChange: type,
    onInputClear: key => type(key, ''),
    fiatLabel: t('newSendFlow.customFees.fiat'),
    fiatValue: status.estimatedFees.gt(0)
      ? [displayFeesValue, secondaryFeesValue].filter(Boolean).join(' · ')
      : undefined,
    suggestedLabel: t('newSendFlow.customFees.suggested'),
    hasCustomAssets: !!assets,
    assetOptions: useFeeAssets(assets?.getOptions({ account: mainAccount }) ?? []),
    selectedAssetId: assetId ?? assets?.getSelectedOptionId(transaction) ?? '',
    onAssetChange: setAssetId,
    payFeesInLabel: t('newSendFlow.customFees.payFeesIn'),
    confirmLabel: t('common.confirm'),
    isConfirmDisabled: isPending || o.areEffectsLoading || isIncomplete,
    onConfirm() {
      o.transactionActions.updateTransaction(latest => bridge.updateTransaction(latest, changes))
      o.onConfirm()
    },
  }
}

/** A preset stays one until the user types something else. */
function buildFeePatch(fields: readonly CustomFeeField[], typed: Record<string, string>) {
  const fees = fields.flatMap(({ key, unit }) => {
    const fee = readFee(typed[key] ?? '', unit)
    return fee ? [[key, fee] as const] : []
  })
  return fees.length > 0 ? { feesStrategy: 'custom', ...Object.fromEntries(fees) } : {}
}

function useFeeAssets(options: readonly FeeAssetOption[]): FeeAssetChoice[] {
  const write = useAmountWriter({ showCode: false })
  return options.map(({ id, currency, balance }) => ({
    id,
    currency,
    ticker: currency.ticker,
    formattedBalance: balance && write(currency.units[0], balance),
  }))
}
