import { useState } from 'react'
import type { BitcoinTransaction } from '#coins/bitcoin/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { Box } from '#design/older/layout/box.tsx'
import {
  FeeStrategySelector,
  type MapStrategies,
} from '#renderer/screens/classic-send/amount/fee-strategy-selector.tsx'
import { SendFeeModeSelector } from '#renderer/screens/classic-send/amount/send-fee-mode-selector.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { NetworkWait } from '#renderer/shell/loading/long-wait.tsx'
import { useOldFeeRate } from '../edit/use-old-fee-rate.ts'
import { FeePerByteField } from './fee-per-byte-field.tsx'
import { UtxoStrategySelect } from './utxo-strategy-select.tsx'

type Props = StepFieldsProps & {
  transaction: BitcoinTransaction
  mapStrategies?: MapStrategies
}

/** The fee by its speed or by its rate, and which coins the payment spends. */
export default function BitcoinFeeFields(props: Props) {
  const { transaction, status, onChange, mapStrategies } = props
  const account = getMainAccount(props.account, props.parentAccount)
  const bridge = useAccountBridge<BitcoinTransaction>(account)
  const { networkInfo, feesStrategy, replaceTxId } = transaction
  // The slowest stands first.
  const levels = networkInfo?.feeItems.items.toReversed() ?? []
  const [isAdvanced, setAdvanced] = useState(() => !isLevel(feesStrategy))
  const oldFeeRate = useOldFeeRate(account, transaction)
  const field = { account, transaction, status, onChange }
  return (
    <Box flow={3}>
      <SendFeeModeSelector isAdvanceMode={isAdvanced} setAdvanceMode={setAdvanced} />
      {isAdvanced ? (
        <>
          <FeePerByteField {...field} />
          {/* A replacement spends what the pending payment spends. */}
          {!replaceTxId && <UtxoStrategySelect {...field} />}
        </>
      ) : levels.length > 0 ? (
        <FeeStrategySelector
          {...field}
          suffixPerByte
          mapStrategies={mapStrategies}
          strategies={levels.map(({ speed, feePerByte }) => ({
            label: speed,
            amount: feePerByte,
            unit: account.currency.units.at(-1) as Unit,
            // Nodes take no replacement that pays less.
            disabled: oldFeeRate !== null && feePerByte.lte(oldFeeRate),
          }))}
          onClick={({ amount, feesStrategy }) =>
            onChange(
              bridge.updateTransaction(transaction, {
                feePerByte: amount,
                feesStrategy: feesStrategy as BitcoinTransaction['feesStrategy'],
              }),
            )
          }
        />
      ) : (
        <NetworkWait />
      )}
    </Box>
  )
}

const isLevel = (feesStrategy: BitcoinTransaction['feesStrategy']) =>
  feesStrategy !== null && feesStrategy !== 'custom'
