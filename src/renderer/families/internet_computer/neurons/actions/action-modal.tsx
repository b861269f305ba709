import type { IcpMode, IcpTransaction } from '#coins/internet_computer/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type {
  StakingStep,
  StakingStepProps,
} from '#renderer/screens/staking/dialog/staking-flow.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import type { NeuronActionParams } from '../../modals.ts'
import { useNeuronsUpdate } from '../use-neurons-update.ts'
import { DelayStep } from './delay-step.tsx'
import { FolloweesStep, TopicStep } from './follow-steps.tsx'
import { HotKeyStep } from './hot-key-step.tsx'
import { MaturityStep } from './maturity-step.tsx'
import { SplitStep } from './split-step.tsx'

/** One action on a neuron: what it needs to know, and the device. Then the neurons are back. */
export default function NeuronActionModal({ mode, fields, ...opened }: NeuronActionParams) {
  const account = useStoredAccount(opened.account)
  const update = useNeuronsUpdate()
  return (
    <StakingDialog<IcpTransaction>
      name="MODAL_ICP_NEURON_ACTION"
      account={account}
      texts={`internetComputer.actions.${mode}`}
      analytics={{
        action: mode,
        currency: account.currency.id,
        closed: 'CloseModalIcpManageNeurons',
        result: 'Manage Neurons ICP Flow',
      }}
      start={{ mode, ...fields }}
      steps={inputs[mode] ?? [{ id: 'summary', component: Summary }]}
      onDone={operation => void update({ account, operation, neuronId: fields?.neuronId })}
    />
  )
}

/** A click on a topic leads on. */
const CancelFooter = ({ t, closeModal }: StakingStepProps<IcpTransaction>) => (
  <StepButton isSecondary onClick={closeModal}>
    {t('common.cancel')}
  </StepButton>
)

type Steps = readonly StakingStep<IcpTransaction>[]

const delay: Steps = [{ id: 'delay', component: DelayStep, fields: ['transaction'] }]

const inputs: Partial<Record<IcpMode, Steps>> = {
  list_neurons: [],
  set_dissolve_delay: delay,
  increase_dissolve_delay: delay,
  stake_maturity: [{ id: 'maturity', component: MaturityStep, fields: ['transaction'] }],
  split_neuron: [{ id: 'amount', component: SplitStep, fields: ['amount'] }],
  add_hot_key: [{ id: 'hotKey', component: HotKeyStep, fields: ['transaction'] }],
  follow: [
    { id: 'topic', component: TopicStep, footer: CancelFooter },
    {
      id: 'followees',
      component: FolloweesStep,
      onBack: ({ transitionTo }) => transitionTo('topic'),
    },
  ],
}

/** What is about to happen. */
function Summary({ transaction, text }: StakingStepProps<IcpTransaction>) {
  const { t } = useTranslation()
  const { neuronId, hotKeyToRemove, autoStakeMaturity } = transaction
  return (
    <div className="flex flex-col gap-16">
      <p className="body-2-semi-bold">{t('internetComputer.stake.neuron', { neuronId })}</p>
      <p>
        {autoStakeMaturity === undefined
          ? text('summary')
          : text(autoStakeMaturity ? 'summaryOn' : 'summaryOff')}
      </p>
      {hotKeyToRemove && <p className="body-3 wrap-anywhere select-text">{hotKeyToRemove}</p>}
    </div>
  )
}
