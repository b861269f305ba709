import { getDissolveDelay, getNeuronState } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import { ChevronRight, Lock } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { listNeurons } from './neurons-table.tsx'
import { useDurationText } from './use-duration-text.ts'

type Props = { account: Account; onChoose(neuronId: string): void }

/** The neurons in the room that a dialog has. */
export function NeuronRows({ account, onChoose }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const writeDuration = useDurationText()
  const now = Math.round(Date.now() / 1000)
  return (
    <div>
      {listNeurons(account).map(neuron => {
        const id = String(neuron.id ?? '-')
        const delay = getDissolveDelay(neuron, now)
        const state = t(`internetComputer.neuronState.${getNeuronState(neuron, now)}`)
        return (
          <ListItem
            key={id}
            disabled={neuron.id === undefined}
            data-testid="icp-neuron-row"
            onClick={() => onChoose(id)}
          >
            <ListItemLeading>
              <Spot icon={Lock} />
            </ListItemLeading>
            <ListItemContent>
              <ListItemTitle>{id}</ListItemTitle>
              <ListItemDescription>
                {delay > 0 ? `${state} · ${writeDuration(delay)}` : state}
              </ListItemDescription>
            </ListItemContent>
            <ListItemTrailing>
              <span className="body-2-semi-bold tabular-nums">
                <CurrencyUnitValue showCode unit={unit} value={toBigNumber(neuron.stake)} />
              </span>
              <ChevronRight size={20} />
            </ListItemTrailing>
          </ListItem>
        )
      })}
    </div>
  )
}
