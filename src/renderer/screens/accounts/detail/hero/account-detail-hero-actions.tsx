import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ArrowDown, ArrowUp, Coins, Exchange, Minus, Plus } from '#design/norva/icons/icon-set.tsx'

const icons: Record<string, Icon> = {
  receive: ArrowDown,
  send: ArrowUp,
  swap: Exchange,
  buy: Plus,
  sell: Minus,
  earn: Coins,
}

export type HeroAction = { id: string; state: 'active' | 'inactive' }

type Props = { actions: readonly HeroAction[]; onActionPress(id: string): void }

export function AccountDetailHeroActions({ actions, onActionPress }: Props) {
  const { t } = useTranslation()
  if (actions.length === 0) return null
  return (
    <div className="flex flex-wrap gap-8">
      {actions.map(({ id, state }) => {
        const icon = icons[id]
        return (
          icon && (
            <ActionButton
              key={id}
              size="sm"
              appearance={id === 'receive' ? 'base' : 'gray'}
              icon={icon}
              disabled={state === 'inactive'}
              onClick={() => onActionPress(id)}
            >
              {t(`accountDetailHero.actions.${id}`)}
            </ActionButton>
          )
        )
      })}
    </div>
  )
}
