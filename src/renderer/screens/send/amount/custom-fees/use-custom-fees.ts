import { useMemo, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { CustomFeeField } from '#core/model/send-features.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import { useFeeTexts } from '../fees/use-fee-texts.ts'
import type { CustomFeeInput, CustomFeesViewProps } from './custom-fees-view.tsx'
import { readFee, writeFee } from './fee-text.ts'
import { useDraftStatus } from './use-draft-status.ts'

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
  const { account, parentAccount, transaction, transactionActions } = o
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const bridge = useAccountBridge(account, parentAccount)
  const mainAccount = getMainAccount(account, parentAccount)
  const { listFields, assets } = sendFeatures.getCustomFees(mainAccount.currency) ?? {}

  const [typed, setTyped] = useState<Record<string, string>>({})
  const [assetId, setAssetId] = useState<string>()
  const type = (key: string, text: string) => setTyped(latest => ({ ...latest, [key]: text }))

  const fields = listFields?.({ account: mainAccount, transaction }) ?? []
  const patch = buildPatch(fields, typed)
  const assetPatch = assetId && assets?.buildSelectionPatch(assetId, { account: mainAccount })
  const changes = { ...assetPatch, ...patch }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the changes follow from these
  const draft = useMemo(
    () => bridge.updateTransaction(transaction, changes),
    [bridge, transaction, typed, assetId],
  )
  const { status, isPending } = useDraftStatus({
    ...{ bridge, mainAccount, transaction: draft, status: o.status },
  })
  const { displayFeesValue } = useFeeTexts(mainAccount, status)

  function describeField(field: CustomFeeField): CustomFeeInput {
    const { key, unit, suggestedRange, helper } = field
    const text = typed[key] ?? writeFee(field.value, unit)
    const error = status.errors[field.statusKey ?? key]
    const write = (amount: CustomFeeField['value']) =>
      amount ? formatCurrencyUnit(unit, amount, { locale, disableRounding: true }) : ''
    return {
      key,
      label: [t(`newSendFlow.customFees.${key}`), unit.code && `(${unit.code})`].join(' ').trim(),
      value: text,
      error:
        text && !readFee(text, unit)
          ? t('newSendFlow.customFees.invalid', { example: unit.magnitude > 0 ? '1.5' : '12' })
          : error &&
            t([`errors.${error.name}.title`, 'errors.generic.title'], { replace: { ...error } }),
      suggestedRange: suggestedRange && {
        min: write(suggestedRange.min),
        max: write(suggestedRange.max),
      },
      ...(helper && {
        helperLabel: t(`newSendFlow.customFees.${helper.key}`),
        helperValue: helper.value && write(helper.value),
      }),
    }
  }

  const inputs = fields.map(describeField)
  return {
    inputs,
    fiatLabel: t('newSendFlow.customFees.fiat'),
    fiatValue: status.estimatedFees.gt(0) ? displayFeesValue : undefined,
    isConfirmDisabled:
      isPending || o.areEffectsLoading || inputs.some(({ value, error }) => !value || error),
    onInputChange: type,
    onInputClear: key => type(key, ''),
    onConfirm() {
      transactionActions.updateTransaction(latest => bridge.updateTransaction(latest, changes))
      o.onConfirm()
    },
    hasCustomAssets: !!assets,
    assetOptions: (assets?.getOptions({ account: mainAccount }) ?? []).map(
      ({ id, currency, balance }) => ({
        ...{ id, currency, ticker: currency.ticker },
        formattedBalance:
          balance && currency.units[0]
            ? formatCurrencyUnit(currency.units[0], balance, { locale, discreet })
            : undefined,
      }),
    ),
    selectedAssetId: assetId ?? assets?.getSelectedOptionId(transaction) ?? '',
    onAssetChange: setAssetId,
    confirmLabel: t('common.confirm'),
    suggestedLabel: t('newSendFlow.customFees.suggested'),
    payFeesInLabel: t('newSendFlow.customFees.payFeesIn'),
  }
}

/** A preset stays one until the user types something else. */
function buildPatch(fields: readonly CustomFeeField[], typed: Record<string, string>) {
  const fees = fields.flatMap(({ key, unit }) => {
    const fee = readFee(typed[key] ?? '', unit)
    return fee ? [[key, fee] as const] : []
  })
  return fees.length > 0 ? { feesStrategy: 'custom', ...Object.fromEntries(fees) } : {}
}
