import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { mayLeave } from '#renderer/screens/staking/fields/delegations.ts'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { isStakingOffered } from '../use-stake-actions.ts'
import { findDollars, hasRewards, isClaimable, usdcUnit } from './rewards.ts'

const source = 'Account Page'

/** What the account has staked, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const hasStakes =
    account.type === 'Account' &&
    !!account.stakingResources &&
    account.stakingResources.delegations.length + account.stakingResources.unbondings.length > 0
  return hasStakes ? <Tables account={account} /> : null
}

function Tables({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const { nameOf, iconOf, isIdle } = useValidators(account.currency.id)
  return (
    <DelegationTables
      account={account}
      nameOf={nameOf}
      iconOf={iconOf}
      isIdle={isIdle}
      drawRewards={delegation => {
        const dollars = findDollars(delegation)
        return dollars && <CurrencyUnitValue showCode unit={usdcUnit} value={dollars} />
      }}
      listActions={delegation => {
        const data = { account, validatorAddress: delegation.validatorAddress, source }
        const canMove = mayLeave(account, delegation)
        const canClaim = isClaimable(account, delegation)
        return [
          {
            key: 'MODAL_COSMOS_UNDELEGATE',
            label: t('cosmos.undelegation.cta'),
            onClick: open('MODAL_COSMOS_UNDELEGATE', data),
          },
          {
            key: 'MODAL_COSMOS_REDELEGATE',
            label: t('delegation.contextMenu.redelegate'),
            disabled: !canMove,
            ...(!canMove && { tooltip: t('errors.CosmosRedelegationInProgress.title') }),
            onClick: open('MODAL_COSMOS_REDELEGATE', data),
          },
          {
            key: 'MODAL_COSMOS_CLAIM_REWARDS',
            label: t('cosmos.claimRewards.flow.title'),
            disabled: !canClaim,
            ...(!canClaim &&
              hasRewards(delegation) && { tooltip: t('errors.PreviousTransactionPending.title') }),
            onClick: open('MODAL_COSMOS_CLAIM_REWARDS', data),
          },
        ]
      }}
    >
      {isStakingOffered(account.currency.id) && (
        <StakeMoreButton
          account={account}
          label={t('cosmos.delegation.cta')}
          onClick={open('MODAL_COSMOS_DELEGATE', { account, source })}
        />
      )}
    </DelegationTables>
  )
}
