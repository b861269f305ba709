import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { findNeuron, type NeuronStepProps } from './find-neuron.ts'
import { keepDigits } from './keep-digits.ts'

/** How much of the rewards joins the stake. */
export function MaturityStep(props: NeuronStepProps) {
  const { account, transaction, patch } = props
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const { percentageToStake = '' } = transaction
  const maturity = findNeuron(props)?.maturityE8sEquivalent ?? 0n
  const text = (key: string) => t(`internetComputer.manageNeuronFlow.stakeMaturity.${key}`)
  return (
    <div className="flex flex-col gap-16">
      <p>{text('description')}</p>
      <TextInput
        autoFocus
        inputMode="numeric"
        label={text('percentage')}
        placeholder="100"
        suffix="%"
        data-testid="icp-stake-maturity-input"
        value={percentageToStake}
        onChange={({ target }) => patch({ percentageToStake: keepDigits(target.value, 100) })}
      />
      <p>
        {text('selected')}{' '}
        <CurrencyUnitValue
          showCode
          disableRounding
          unit={unit}
          value={toBigNumber((maturity * BigInt(percentageToStake || 0)) / 100n)}
        />
      </p>
    </div>
  )
}
