import type { IcpNeuron } from '#coins/internet_computer/account.ts'
import { principalOfKey } from '#coins/internet_computer/address.ts'
import {
  getDissolveDelay,
  getNeuronState,
  getSplitLimits,
  isOwnedBy,
  MIN_STAKE,
  TRANSFER_FEE,
} from '#coins/internet_computer/staking/neurons.ts'
import type { IcpMode, NeuronFields } from '#coins/internet_computer/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  ArrowDown,
  Clock,
  Coins,
  Hourglass,
  Plus,
  Refresh,
  Repeat,
  ShareNodes,
  SparksFill,
  StopCircle,
  UserAdd,
  UserCheck,
} from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { ChoiceList } from '#renderer/screens/staking/dialog/choice-list.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useDurationText } from './use-duration-text.ts'
import { useNeuronActions } from './use-neuron-actions.ts'
import { useOpenStake } from './use-open-stake.ts'

type Props = { account: Account; neuron: IcpNeuron }

export function NeuronDetails({ account, neuron }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const openStake = useOpenStake()
  const startAction = useNeuronActions(account)
  const neuronId = String(neuron.id)
  const act = (mode: IcpMode, fields?: NeuronFields) => startAction(mode, { neuronId, ...fields })
  const isOwn = isOwnedBy(principalOfKey(account.xpub ?? '').toText(), neuron)
  // Who may only vote with it can also say how.
  const actions = listActions(account, neuron).filter(({ mode }) => isOwn || mode === 'follow')
  const manage = (key: string) => t(`internetComputer.manageNeuronFlow.manage.${key}`)

  function start({ mode, fields }: Action) {
    if (mode !== 'increase_stake') return act(mode, fields)
    dispatch(closeModal('MODAL_ICP_LIST_NEURONS'))
    void openStake(account, neuronId)
  }

  return (
    <>
      <Facts account={account} neuron={neuron} />
      {neuron.isPartlyKnown && (
        <Banner
          description={manage('isPartlyKnown')}
          primaryAction={
            <BaseButton size="sm" appearance="transparent" onClick={() => act('list_neurons')}>
              {t('internetComputer.manageNeuronFlow.listNeuron.sync')}
            </BaseButton>
          }
        />
      )}
      {!isOwn && <p>{manage('notOwn')}</p>}
      <div>
        <ChoiceList
          choices={actions.map(({ icon, isPossible, ...action }) => ({
            icon,
            title: t(`internetComputer.actions.${action.mode}.title`),
            description: t(`internetComputer.actions.${action.mode}.description`),
            isDisabled: !isPossible,
            testId: `icp-action-${action.mode}`,
            onChoose: () => start(action),
          }))}
        />
      </div>
      {isOwn && neuron.hotKeys.length > 0 && (
        <section className="flex flex-col gap-8">
          <h3 className="body-2-semi-bold">{manage('hotKeys')}</h3>
          {neuron.hotKeys.map(hotKeyToRemove => (
            <div key={hotKeyToRemove} className="flex items-center justify-between gap-16">
              <span className="min-w-0 body-3 wrap-anywhere select-text">{hotKeyToRemove}</span>
              <BaseButton
                size="sm"
                appearance="gray"
                aria-label={`${manage('removeHotKey')}: ${hotKeyToRemove}`}
                onClick={() => act('remove_hot_key', { hotKeyToRemove })}
              >
                {manage('removeHotKey')}
              </BaseButton>
            </div>
          ))}
        </section>
      )}
    </>
  )
}

function Facts({ account, neuron }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const writeDuration = useDurationText()
  const now = Math.round(Date.now() / 1000)
  const delay = getDissolveDelay(neuron, now)
  const { isPartlyKnown } = neuron
  const amount = (value: bigint) => (
    <CurrencyUnitValue showCode disableRounding unit={unit} value={toBigNumber(value)} />
  )
  const facts = {
    stake: amount(neuron.stake),
    maturity: isPartlyKnown ? '-' : amount(neuron.maturityE8sEquivalent),
    stakedMaturity: isPartlyKnown ? '-' : amount(neuron.stakedMaturityE8sEquivalent),
    dissolveDelay: delay > 0 ? writeDuration(delay) : '-',
    state: t(`internetComputer.neuronState.${getNeuronState(neuron, now)}`),
  }
  return (
    <dl className="flex flex-wrap gap-x-40 gap-y-16">
      {Object.entries(facts).map(([name, value]) => (
        <div key={name} className="flex flex-col gap-4">
          <dt className="body-3 text-muted">{t(`internetComputer.columns.${name}`)}</dt>
          <dd className="body-2-semi-bold text-base tabular-nums">{value}</dd>
        </div>
      ))}
    </dl>
  )
}

type Action = { mode: IcpMode; fields?: NeuronFields }

function listActions(
  { spendableBalance }: Account,
  neuron: IcpNeuron,
): (Action & { icon: Icon; isPossible: boolean })[] {
  const state = getNeuronState(neuron, Math.round(Date.now() / 1000))
  const isSpawning = state === 'Spawning'
  const { min, max } = getSplitLimits(neuron)
  const { maturityE8sEquivalent: maturity, autoStakeMaturity, isPartlyKnown } = neuron
  return [
    {
      mode: 'increase_stake',
      icon: Plus,
      // Where a new part has its coins, only the device's next question tells.
      isPossible:
        !isSpawning && !!neuron.accountIdentifier && spendableBalance.gt(String(TRANSFER_FEE)),
    },
    {
      mode: state === 'Dissolved' ? 'set_dissolve_delay' : 'increase_dissolve_delay',
      icon: Clock,
      isPossible: !isSpawning,
    },
    state === 'Dissolving'
      ? { mode: 'stop_dissolving', icon: StopCircle, isPossible: true }
      : { mode: 'start_dissolving', icon: Hourglass, isPossible: state === 'Locked' },
    { mode: 'disburse', icon: ArrowDown, isPossible: state === 'Dissolved' && neuron.stake > 0n },
    { mode: 'split_neuron', icon: ShareNodes, isPossible: !isSpawning && max >= min },
    { mode: 'stake_maturity', icon: Coins, isPossible: !isSpawning && maturity > 0n },
    {
      mode: 'auto_stake_maturity',
      icon: Repeat,
      isPossible: !isSpawning && !isPartlyKnown,
      fields: { autoStakeMaturity: !autoStakeMaturity },
    },
    { mode: 'spawn_neuron', icon: SparksFill, isPossible: !isSpawning && maturity >= MIN_STAKE },
    // Whoever is added to a list that nobody knows takes the place of all others.
    { mode: 'follow', icon: UserCheck, isPossible: !isSpawning && !isPartlyKnown },
    { mode: 'refresh_voting_power', icon: Refresh, isPossible: !isSpawning },
    { mode: 'add_hot_key', icon: UserAdd, isPossible: !isSpawning },
  ]
}
