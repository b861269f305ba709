import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useSuiValidators } from './use-sui-validators.tsx'

export default function StakingSection({ account }: { account: AccountLike }) {
  return account.type === 'Account' && account.stakingResources?.delegations.length ? (
    <Stakes account={account} />
  ) : null
}

function Stakes({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const { nameOf, iconOf, isIdle } = useSuiValidators(account)
  return (
    <DelegationTables
      account={account}
      nameOf={nameOf}
      iconOf={iconOf}
      isIdle={isIdle}
      describeStatus={status =>
        t(`sui.stake.${status === 'active' ? 'activeTooltip' : 'inactiveTooltip'}`)
      }
      testId="sui-staking-manage"
      listActions={({ positionId: stakedSuiId = '', amount, status }) => [
        {
          key: 'MODAL_SUI_UNSTAKE',
          label: t('sui.stake.unstake'),
          ...(status === 'activating' && { tooltip: t('sui.unstake.disabledTooltip') }),
          onClick: open('MODAL_SUI_UNSTAKE', { account, stakedSuiId, amount }),
        },
      ]}
    >
      <StakeMoreButton
        account={account}
        onClick={open('MODAL_SUI_DELEGATE', { account })}
        label={t('sui.stake.more')}
      />
    </DelegationTables>
  )
}
