import {
  DAY,
  getDissolveDelay,
  MAX_DISSOLVE_DELAY,
  VOTING_THRESHOLD,
} from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useDurationText } from '../use-duration-text.ts'
import { findNeuron, type NeuronStepProps } from './find-neuron.ts'
import { keepDigits } from './keep-digits.ts'

/** How long the stake has to wait for its way back. It is typed in days. */
export function DelayStep(props: NeuronStepProps) {
  const { transaction, patch } = props
  const { t } = useTranslation()
  const writeDuration = useDurationText()
  const neuron = findNeuron(props)
  const isIncrease = transaction.mode === 'increase_dissolve_delay'
  const field = isIncrease ? 'additionalDissolveDelay' : 'dissolveDelay'
  const current = neuron ? getDissolveDelay(neuron, Math.round(Date.now() / 1000)) : 0
  const max = Math.floor(MAX_DISSOLVE_DELAY / DAY)
  const remaining = Math.max(0, Math.floor((MAX_DISSOLVE_DELAY - current) / DAY))
  const typed = transaction[field]
  const resulting = Number(typed ?? 0) + (isIncrease ? current : 0)
  const text = (key: string, values?: object) =>
    t(`internetComputer.manageNeuronFlow.setDissolveDelay.${key}`, { ...values })
  return (
    <div className="flex flex-col gap-16">
      <p>
        {text(isIncrease ? 'increaseDescription' : 'setDescription', { min: 7, max, remaining })}
      </p>
      <TextInput
        autoFocus
        inputMode="numeric"
        label={text('days')}
        placeholder={String(remaining)}
        data-testid="icp-dissolve-delay-input"
        value={typed ? String(Math.floor(Number(typed) / DAY)) : ''}
        onChange={({ target }) => {
          const days = keepDigits(target.value, remaining)
          patch({ [field]: days && String(Number(days) * DAY) })
        }}
      />
      <p>{text('resulting', { duration: writeDuration(resulting) })}</p>
      {resulting > 0 && resulting < VOTING_THRESHOLD && (
        <Banner
          appearance="warning"
          description={text('belowVotingThreshold', { days: VOTING_THRESHOLD / DAY })}
        />
      )}
    </div>
  )
}
