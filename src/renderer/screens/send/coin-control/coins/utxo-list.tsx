import { useId } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { Check, Information } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'

/** One coin. */
export type UtxoRowView = {
  rowKey: string
  titleLabel: string
  formattedValue: string
  disabled: boolean
  excluded: boolean
  isUsedInTx: boolean
}

export type UtxoListProps = {
  utxoDisplayData: { utxoRows: readonly UtxoRowView[] }
  coinToSendLabel: string
  /** Shown after a press of the information button. */
  info?: string | undefined
  onInfoPress(): void
  /** The user ticks the coins that may be spent. */
  isCustomPickingStrategy: boolean
  hasAmount: boolean
  onToggleUtxoExclusion(rowKey: string): void
}

export function UtxoList(props: UtxoListProps) {
  const { t } = useTranslation()
  const { utxoRows } = props.utxoDisplayData
  return (
    <section className="flex flex-col">
      <h3 className="flex items-center gap-4 pb-4 body-2-semi-bold">
        {props.coinToSendLabel}
        <InteractiveIcon
          icon={Information}
          size={16}
          aria-expanded={props.info !== undefined}
          aria-label={t('newSendFlow.coinControl.about')}
          onClick={props.onInfoPress}
        />
      </h3>
      {props.info && <p className="pb-8 body-3 text-muted">{props.info}</p>}
      {utxoRows.length === 0 && (
        <p className="py-16 text-center body-2 text-muted">{t('newSendFlow.coinControl.empty')}</p>
      )}
      {utxoRows.map(row => (
        <UtxoRow key={row.rowKey} {...props} row={row} />
      ))}
    </section>
  )
}

function UtxoRow({ row, ...list }: UtxoListProps & { row: UtxoRowView }) {
  const { t } = useTranslation()
  const boxId = useId()
  const { rowKey, titleLabel, formattedValue, excluded, isUsedInTx } = row
  const disabled = row.disabled || !list.hasAmount
  const content = (
    <ListItem
      density="compact"
      disabled={disabled}
      data-testid={namedTestId('send-utxo', rowKey)}
      className={list.isCustomPickingStrategy ? 'hover:bg-base-transparent-hover' : undefined}
    >
      {list.isCustomPickingStrategy && (
        <ListItemLeading>
          <Checkbox
            id={boxId}
            name={`utxo-${rowKey}`}
            checked={!excluded}
            onCheckedChange={() => list.onToggleUtxoExclusion(rowKey)}
          />
        </ListItemLeading>
      )}
      <ListItemContent>
        <ListItemDescription>{titleLabel}</ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ListItemTitle>{formattedValue}</ListItemTitle>
        {!list.isCustomPickingStrategy && !disabled && isUsedInTx && (
          <Check
            size={16}
            role="img"
            aria-label={t('newSendFlow.coinControl.used')}
            className="text-active"
          />
        )}
      </ListItemTrailing>
    </ListItem>
  )
  // The whole row ticks its box.
  return list.isCustomPickingStrategy ? <label htmlFor={boxId}>{content}</label> : content
}
