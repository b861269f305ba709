import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { accountActionIcons } from './account-action-icons.ts'
import type { AccountActionId } from './account-actions.ts'

export type HeroAction = { id: AccountActionId; state: 'active' | 'inactive' }

type Props = { actions: readonly HeroAction[]; onActionPress(id: string): void }

export function AccountDetailHeroActions({ actions, onActionPress }: Props) {
  const { t } = useTranslation()
  if (actions.length === 0) return null
  return (
    <div className="flex flex-wrap gap-8">
      {actions.map(({ id, state }) => (
        <ActionButton
          key={id}
          size="sm"
          appearance={id === 'receive' ? 'base' : 'gray'}
          icon={accountActionIcons[id]}
          disabled={state === 'inactive'}
          onClick={() => onActionPress(id)}
        >
          {t(`accountDetailHero.actions.${id}`)}
        </ActionButton>
      ))}
    </div>
  )
}
