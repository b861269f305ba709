import { Select } from '#design/norva/menus/select.tsx'

export type StrategyOption = { value: unknown; label: string }

export type CoinSelectionStrategySelectProps = {
  options: readonly StrategyOption[]
  value: string
  onValueChange(value: string): void
  strategyLabel: string
}

export const CoinSelectionStrategySelect = (props: CoinSelectionStrategySelectProps) => (
  <Select
    data-testid="send-coin-control-strategy"
    label={props.strategyLabel}
    items={props.options.map(({ value, label }) => ({ value: String(value), label }))}
    value={props.value}
    onValueChange={value => value && props.onValueChange(value)}
  />
)
