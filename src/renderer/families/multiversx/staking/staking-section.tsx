import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { listClaimable, listStaked, listUnbonded } from './positions.ts'
import { TimeLeft } from './time-left.tsx'

/** What the account has staked, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account') return null
  const { delegations = [], unbondings = [] } = account.stakingResources ?? {}
  return delegations.length + unbondings.length > 0 ? <Tables account={account} /> : null
}

function Tables({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const { nameOf, iconOf, isIdle } = useValidators(account.currency.id)
  const [staked, claimable, unbonded] = [listStaked, listClaimable, listUnbonded].map(list =>
    list(account)
      .filter(({ disabled }) => !disabled)
      .map(({ id }) => id),
  )
  const isAwaited = { tooltip: t('errors.PreviousTransactionPending.title') }
  return (
    <DelegationTables
      account={account}
      nameOf={nameOf}
      iconOf={iconOf}
      isIdle={isIdle}
      listActions={({ validatorAddress: contract, pendingRewards }) => [
        {
          key: 'MODAL_MULTIVERSX_UNDELEGATE',
          label: t('elrond.delegation.undelegate'),
          disabled: !staked?.includes(contract),
          ...(!staked?.includes(contract) && isAwaited),
          onClick: open('MODAL_MULTIVERSX_UNDELEGATE', { account, contract }),
        },
        {
          key: 'MODAL_MULTIVERSX_CLAIM_REWARDS',
          label: t('elrond.delegation.reward'),
          disabled: !claimable?.includes(contract),
          ...(pendingRewards.gt(0) && !claimable?.includes(contract) && isAwaited),
          onClick: open('MODAL_MULTIVERSX_CLAIM_REWARDS', { account, contract }),
        },
      ]}
      listUnbondingActions={({ validatorAddress: contract, status }) => [
        {
          key: 'MODAL_MULTIVERSX_WITHDRAW',
          label: t('elrond.undelegation.withdraw.cta'),
          disabled: status !== 'withdrawable' || !unbonded?.includes(contract),
          ...(status === 'withdrawable' && !unbonded?.includes(contract) && isAwaited),
          onClick: open('MODAL_MULTIVERSX_WITHDRAW', { account, contract }),
        },
      ]}
      completion={{
        column: t('elrond.undelegation.timeLeft'),
        draw: ({ completionDate, status }) => (
          <TimeLeft
            until={completionDate}
            accountId={account.id}
            isReady={status === 'withdrawable'}
          />
        ),
      }}
    >
      <StakeMoreButton
        account={account}
        label={t('elrond.delegation.more')}
        onClick={open('MODAL_MULTIVERSX_DELEGATE', { account, source: 'Account Page' })}
      />
    </DelegationTables>
  )
}
