import { type BitcoinTransaction, UtxoPickingStrategy } from '#coins/bitcoin/transaction.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import type { FeeFieldProps } from './fee-per-byte-field.tsx'

type StrategyKey = keyof typeof UtxoPickingStrategy

/** Coins are chosen one by one elsewhere. */
const texts: Partial<Record<StrategyKey, string>> = {
  DEEP_OUTPUTS_FIRST: 'oldestFirst',
  OPTIMIZE_SIZE: 'lowestFee',
  MERGE_OUTPUTS: 'mergeSmall',
}

export function UtxoStrategySelect({ account, transaction, onChange }: FeeFieldProps) {
  const { t } = useTranslation()
  const bridge = useAccountBridge<BitcoinTransaction>(account)
  const { utxoStrategy } = transaction
  const options = Object.entries(texts).map(([key, text]) => ({
    value: key as StrategyKey,
    label: t(`newSendFlow.coinControl.strategies.${text}`),
  }))

  function choose(key: StrategyKey = 'DEEP_OUTPUTS_FIRST') {
    const patch = { utxoStrategy: { ...utxoStrategy, strategy: UtxoPickingStrategy[key] } }
    onChange(bridge.updateTransaction(transaction, patch))
  }

  return (
    <div className="flex items-center justify-between">
      <Label as="span">{t('bitcoin.strategy')}</Label>
      <SelectInput
        width={300}
        isSearchable={false}
        aria-label={t('bitcoin.strategy')}
        options={options}
        value={options.find(({ value }) => UtxoPickingStrategy[value] === utxoStrategy.strategy)}
        onChange={option => choose(option?.value)}
      />
    </div>
  )
}
