import { useState } from 'react'
import { principalOfKey } from '#coins/internet_computer/address.ts'
import { isOwnedBy, type TopicName, topics } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { findNeuron, type NeuronStepProps } from './find-neuron.ts'

/** What people decide on; the network has more topics that nothing is voted on any more. */
const followable: TopicName[] = [
  ...(['Unspecified', 'Governance', 'SnsAndCommunityFund', 'NeuronManagement'] as const),
  ...(['NetworkEconomics', 'NodeAdmin', 'ParticipantManagement', 'SubnetManagement'] as const),
  ...(['Kyc', 'NodeProviderRewards', 'IcOsVersionDeployment', 'IcOsVersionElection'] as const),
  ...(['ApiBoundaryNodeManagement', 'SubnetRental', 'ProtocolCanisterManagement'] as const),
  ...(['ServiceNervousSystemManagement', 'NetworkCanisterManagement', 'ExchangeRate'] as const),
]

/** On what the neuron votes as others do. */
export function TopicStep(props: NeuronStepProps) {
  const { account, patch, transitionTo } = props
  const { t } = useTranslation()
  const neuron = findNeuron(props)
  const isOwn = neuron && isOwnedBy(principalOfKey(account.xpub ?? '').toText(), neuron)
  const listFollowees = (topic: TopicName) =>
    neuron?.followees.find(one => one.topic === topics[topic])?.followeeIds ?? []

  function choose(followTopic: TopicName) {
    const followeesIds = [...new Set(listFollowees(followTopic).map(String))]
    if (props.transaction.followTopic !== followTopic) patch({ followTopic, followeesIds })
    transitionTo('followees')
  }

  return (
    <div>
      {followable.map(topic => (
        <ListItem
          key={topic}
          data-testid={`icp-follow-topic-${topic}`}
          // Whoever decides on this could take the neuron from its owner.
          disabled={topic === 'NeuronManagement' && !isOwn}
          onClick={() => choose(topic)}
        >
          <ListItemContent>
            <ListItemTitle>{t(`internetComputer.topics.${topic}`)}</ListItemTitle>
            <ListItemDescription>
              {t('internetComputer.manageNeuronFlow.followTopic.followeeCount', {
                count: listFollowees(topic).length,
              })}
            </ListItemDescription>
          </ListItemContent>
        </ListItem>
      ))}
    </div>
  )
}

/** The network takes no more of them. */
const MOST_FOLLOWEES = 15

/** Whose votes it follows. Without anybody, it no longer votes by itself. */
export function FolloweesStep({ transaction, patch }: NeuronStepProps) {
  const { t } = useTranslation()
  const [draft, setDraft] = useState('')
  const { followTopic = 'Unspecified', followeesIds = [] } = transaction
  const text = (key: string) => t(`internetComputer.manageNeuronFlow.selectFollowees.${key}`)
  const isAddable =
    /^\d{1,20}$/.test(draft) &&
    BigInt(draft) < 2n ** 64n &&
    !followeesIds.includes(draft) &&
    followeesIds.length < MOST_FOLLOWEES

  function add() {
    patch({ followeesIds: [...followeesIds, draft] })
    setDraft('')
  }

  return (
    <div className="flex flex-col gap-16">
      <p className="body-2-semi-bold">{t(`internetComputer.topics.${followTopic}`)}</p>
      <p>{text('description')}</p>
      <div className="flex items-end gap-8">
        <TextInput
          autoFocus
          className="grow"
          inputMode="numeric"
          label={text('neuronId')}
          data-testid="icp-followee-input"
          value={draft}
          onChange={({ target }) => setDraft(target.value.replace(/\D/g, ''))}
        />
        <BaseButton disabled={!isAddable} data-testid="icp-add-followee-button" onClick={add}>
          {text('add')}
        </BaseButton>
      </div>
      {followeesIds.map(id => (
        <div key={id} className="flex items-center justify-between gap-16">
          <span className="tabular-nums">{id}</span>
          <BaseButton
            size="sm"
            appearance="gray"
            aria-label={`${text('remove')}: ${id}`}
            onClick={() => patch({ followeesIds: followeesIds.filter(one => one !== id) })}
          >
            {text('remove')}
          </BaseButton>
        </div>
      ))}
      {followeesIds.length === 0 && <p className="body-3 text-muted">{text('nobody')}</p>}
    </div>
  )
}
