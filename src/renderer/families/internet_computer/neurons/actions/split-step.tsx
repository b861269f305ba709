import { useId } from 'react'
import { getSplitLimits } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { findNeuron, type NeuronStepProps } from './find-neuron.ts'

/** How much of the stake becomes a neuron of its own. */
export function SplitStep(props: NeuronStepProps) {
  const { account, transaction, status, patch } = props
  const { t } = useTranslation()
  const id = useId()
  const unit = useAccountUnit(account)
  const limits = getSplitLimits({ stake: findNeuron(props)?.stake ?? 0n })
  const text = (key: string) => t(`internetComputer.manageNeuronFlow.splitNeuron.${key}`)
  const write = (value: bigint) => (
    <CurrencyUnitValue showCode disableRounding unit={unit} value={toBigNumber(value)} />
  )
  return (
    <div className="flex flex-col gap-8">
      <p className="mb-8">{text('description')}</p>
      <Label htmlFor={id}>{text('amount')}</Label>
      <CurrencyAmountInput
        id={id}
        autoFocus
        data-testid="icp-split-amount-input"
        unit={unit}
        value={transaction.amount}
        renderLeft={unit.code}
        error={transaction.amount.gt(0) ? status.errors.amount : undefined}
        onChange={amount => patch({ amount })}
      />
      <p className="body-3 text-muted">
        {text('range')} {write(limits.min)}–{write(limits.max)}
      </p>
    </div>
  )
}
