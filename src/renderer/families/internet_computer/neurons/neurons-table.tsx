import type { ReactNode } from 'react'
import { getNeurons, type IcpNeuron } from '#coins/internet_computer/account.ts'
import { getDissolveDelay, getNeuronState } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import { Lock } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { PositionsTable } from '#renderer/screens/staking/positions/positions-table.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useDurationText } from './use-duration-text.ts'

type Props = { account: Account; onChoose(neuronId: string): void; children?: ReactNode }

/** Those that are worth nothing any more stay on the network. */
export const listNeurons = (account: object): IcpNeuron[] =>
  getNeurons(account).fullNeurons.filter(
    ({ stake, maturityE8sEquivalent, stakedMaturityE8sEquivalent, spawnsAt, isPartlyKnown }) =>
      stake + maturityE8sEquivalent + stakedMaturityE8sEquivalent > 0n ||
      spawnsAt !== undefined ||
      isPartlyKnown,
  )

/** What the account has staked; each neuron leads to what can be done with it. */
export function NeuronsTable({ account, onChoose, children }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const writeDuration = useDurationText()
  const now = Math.round(Date.now() / 1000)
  const column = (name: string) => t(`internetComputer.columns.${name}`)
  return (
    <PositionsTable
      title={t('internetComputer.neurons')}
      tooltip={t('internetComputer.neuronsTooltip')}
      columns={['neuron', 'stake', 'maturity', 'dissolveDelay', 'state'].map(column)}
      rows={listNeurons(account).map(neuron => {
        const { id, stake, maturityE8sEquivalent, stakedMaturityE8sEquivalent } = neuron
        const delay = getDissolveDelay(neuron, now)
        const name = id === undefined ? '-' : String(id)
        return {
          key: name,
          rowTestId: 'icp-neuron-row',
          validator: {
            name,
            icon: <Spot icon={Lock} />,
            ...(id !== undefined && { onClick: () => onChoose(name) }),
          },
          cells: [
            <CurrencyUnitValue key="stake" showCode unit={unit} value={toBigNumber(stake)} />,
            neuron.isPartlyKnown ? (
              '-'
            ) : (
              <CurrencyUnitValue
                key="maturity"
                showCode
                unit={unit}
                value={toBigNumber(maturityE8sEquivalent + stakedMaturityE8sEquivalent)}
              />
            ),
            delay > 0 ? writeDuration(delay) : '-',
            t(`internetComputer.neuronState.${getNeuronState(neuron, now)}`),
          ],
        }
      })}
    >
      {children}
    </PositionsTable>
  )
}
