import { useEffect, useEffectEvent, useState } from 'react'
import {
  applyFeeDataToTransaction,
  getEstimatedFees,
} from '#coins/evm/transaction/transaction-fees.ts'
import {
  type EvmTransaction,
  GAS_SPEEDS,
  type GasOptions,
  type GasSpeed,
  TransactionType,
} from '#coins/evm/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { Clock } from '#design/norva/icons/icon-set.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { FeeStrategySelector } from '#renderer/screens/classic-send/amount/fee-strategy-selector.tsx'
import { SendFeeModeSelector } from '#renderer/screens/classic-send/amount/send-fee-mode-selector.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { NetworkWait } from '#renderer/shell/loading/long-wait.tsx'
import { GasLimitField } from './gas-limit-field.tsx'
import { GasPriceField } from './gas-price-field.tsx'
import { MaxFeeField, PriorityFeeField } from './price-fields.tsx'
import { useGasOptions } from './use-gas-options.ts'

/** What each field of the advanced mode is given. */
export type FeeFieldProps = {
  account: Account
  transaction: EvmTransaction & { gasOptions: GasOptions }
  status: TransactionStatus
  change(patch: Partial<EvmTransaction>): void
}

type Props = StepFieldsProps & {
  transaction: EvmTransaction
  updateTransaction(updater: (transaction: EvmTransaction) => EvmTransaction): void
  /** The pending transaction, when this one takes its place. */
  transactionToUpdate?: EvmTransaction
  disableSlowStrategy?: boolean
  disableEditGasLimit?: boolean
}

/** The fee by its speed, or price by price. The network's own prices are asked for again and again. */
export default function EvmFeeFields(props: Props) {
  const { transaction, status, updateTransaction, transactionToUpdate } = props
  const account = getMainAccount(props.account, props.parentAccount)
  const bridge = useAccountBridge<EvmTransaction>(account)
  const [isAdvanced, setAdvanced] = useState(transaction.feesStrategy === 'custom')
  const told = useGasOptions(account.currency, transaction.type)
  const gasOptions = told.gasOptions ?? transaction.gasOptions

  const change = (patch: Partial<EvmTransaction>) =>
    updateTransaction(latest => bridge.updateTransaction(latest, patch))
  const takeOver = useEffectEvent(change)
  useEffect(() => {
    if (told.gasOptions) takeOver({ gasOptions: told.gasOptions })
  }, [told.gasOptions])

  if (!gasOptions) return told.isLoading ? <NetworkWait /> : null
  const field = { account, transaction: { ...transaction, gasOptions }, status, change }
  const isDisabled = (speed: GasSpeed) =>
    (speed === 'slow' && props.disableSlowStrategy) ||
    (transactionToUpdate !== undefined &&
      bridge.isStrategyDisabled({
        mainAccount: account,
        transaction: transactionToUpdate,
        feeData: gasOptions[speed],
      }))
  return (
    <Box flow={3}>
      <SendFeeModeSelector isAdvanceMode={isAdvanced} setAdvanceMode={setAdvanced} />
      {isAdvanced ? (
        <>
          {transaction.type === TransactionType.eip1559 ? (
            <>
              <PriorityFeeField {...field} />
              <MaxFeeField {...field} />
            </>
          ) : (
            <GasPriceField {...field} />
          )}
          <GasLimitField {...field} isFixed={props.disableEditGasLimit} />
        </>
      ) : (
        <FeeStrategySelector
          account={account}
          transaction={transaction}
          status={status}
          strategies={GAS_SPEEDS.map(speed => {
            const amount = getEstimatedFees(
              applyFeeDataToTransaction(transaction, gasOptions[speed]),
            )
            return {
              label: speed,
              amount,
              displayedAmount: amount,
              disabled: isDisabled(speed),
              note: account.currency.id === 'ethereum' && <Duration speed={speed} />,
            }
          })}
          onClick={({ feesStrategy }) => change({ feesStrategy: feesStrategy as GasSpeed })}
        />
      )}
    </Box>
  )
}

const durations: Record<GasSpeed, [time: string, unit: string]> = {
  slow: ['2-3', 'minute'],
  medium: ['30', 'second'],
  fast: ['15', 'second'],
}

function Duration({ speed }: { speed: GasSpeed }) {
  const { t } = useTranslation()
  const [time, unit] = durations[speed]
  return (
    <>
      <Clock size={12} />≈ {time} {t(`time.${unit}_short`)}
    </>
  )
}
