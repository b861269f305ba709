import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'

type Props = { account: Account; label: string; id?: string; onClick(): void }

/** Beside the title of what is staked already. */
export const StakeMoreButton = ({ account, label, id, onClick }: Props) => (
  <BaseButton
    id={id}
    size="sm"
    appearance="gray"
    icon={Plus}
    disabled={account.spendableBalance.isZero()}
    onClick={onClick}
  >
    {label}
  </BaseButton>
)
