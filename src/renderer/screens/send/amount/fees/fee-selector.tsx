import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ChevronDown } from '#design/norva/icons/icon-set.tsx'
import { Separator } from '#design/norva/media/separator.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuRadioGroup,
  ActionsMenuRadioItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'

export type FeeSelectorModel = {
  presets: readonly { id: string; label: string; price: string }[]
  selectedId: string | null
  onSelect(presetId: string): void
  onOpenChange(isOpen: boolean): void
  /** Where the network takes a fee that the user typed. */
  onCustomFees?: (() => void) | undefined
  onCoinControl?: (() => void) | undefined
}

type Props = FeeSelectorModel & { label: string }

/** How fast, and with what, the transaction is paid for. */
export function FeeSelector(props: Props) {
  const { label, presets, selectedId, onCustomFees, onCoinControl } = props
  const { t } = useTranslation()
  return (
    <ActionsMenu onOpenChange={props.onOpenChange}>
      <ActionsMenuTrigger>
        <ActionButton
          size="sm"
          appearance="no-background"
          className="-mx-8 px-8 py-4"
          data-testid="send-fee-selector"
          aria-label={t('newSendFlow.fees.choose', { strategy: label })}
        >
          <span className="flex items-center gap-4">
            {label}
            <ChevronDown size={16} />
          </span>
        </ActionButton>
      </ActionsMenuTrigger>
      <ActionsMenuContent align="start" className="w-256">
        {presets.length > 0 && (
          <ActionsMenuRadioGroup value={selectedId ?? ''} onValueChange={props.onSelect}>
            {presets.map(({ id, label, price }) => (
              <ActionsMenuRadioItem key={id} value={id} data-testid={`send-fee-preset-${id}`}>
                <span className="flex min-w-0 flex-col">
                  <span>{label}</span>
                  <span className="body-3 text-muted tabular-nums">{price}</span>
                </span>
              </ActionsMenuRadioItem>
            ))}
          </ActionsMenuRadioGroup>
        )}
        {presets.length > 0 && (onCustomFees || onCoinControl) && <Separator className="my-4" />}
        {onCustomFees && (
          <ActionsMenuItem data-testid="send-custom-fees" onClick={onCustomFees}>
            {t('newSendFlow.fees.custom')}
          </ActionsMenuItem>
        )}
        {onCoinControl && (
          <ActionsMenuItem data-testid="send-coin-control" onClick={onCoinControl}>
            {t('newSendFlow.fees.coinControl')}
          </ActionsMenuItem>
        )}
      </ActionsMenuContent>
    </ActionsMenu>
  )
}
