import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { StakingDelegation, StakingUnbonding } from '#core/model/staking.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import {
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import {
  canRedelegate,
  canUndelegate,
  getStakingChain,
  getValidatorName,
  isWithdrawable,
} from './stakes.ts'

const texts = 'ethereum.evmStaking'

/** What the account has staked, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account' || !account.stakingResources) return null
  const { delegations, unbondings } = account.stakingResources
  return (
    <>
      <Delegations account={account} delegations={delegations} />
      <Unbondings account={account} unbondings={unbondings} />
    </>
  )
}

type DelegationsProps = { account: Account; delegations: StakingDelegation[] }

function Delegations({ account, delegations }: DelegationsProps) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const unit = useAccountUnit(account)
  const { functions } = getStakingChain(account.currency) ?? {}

  function toRow(delegation: StakingDelegation): PositionRow {
    const { positionId, validatorAddress, amount, pendingRewards, status } = delegation
    const isActivating = status === 'activating'
    const data = { account, validatorAddress, source: 'Account Page' }
    return {
      key: positionId ?? `${validatorAddress} ${status}`,
      validator: {
        name: getValidatorName(delegation),
        onClick: () => openValidatorPage(account, validatorAddress),
      },
      cells: [
        <PositionStatus
          key="status"
          status={isActivating ? 'waiting' : 'active'}
          tooltip={t(`${texts}.status.${isActivating ? 'activating' : 'active'}`)}
        />,
        <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
        <CurrencyUnitValue key="rewards" showCode unit={unit} value={pendingRewards} />,
      ],
      testId: 'manage-delegation',
      actions: isActivating
        ? []
        : [
            {
              key: 'MODAL_EVM_UNDELEGATE',
              label: t(`${texts}.undelegation.cta`),
              disabled: !canUndelegate(account, delegation),
              onClick: () => dispatch(openModal('MODAL_EVM_UNDELEGATE', data)),
            },
            ...(functions?.redelegate
              ? [
                  {
                    key: 'MODAL_EVM_REDELEGATE',
                    label: t('delegation.contextMenu.redelegate'),
                    disabled: !canRedelegate(account, delegation),
                    onClick: () => dispatch(openModal('MODAL_EVM_REDELEGATE', data)),
                  },
                ]
              : []),
            ...(functions?.claimReward
              ? [
                  {
                    key: 'MODAL_EVM_CLAIM_REWARDS',
                    label: t('cosmos.claimRewards.flow.title'),
                    disabled: pendingRewards.isZero(),
                    onClick: () => dispatch(openModal('MODAL_EVM_CLAIM_REWARDS', data)),
                  },
                ]
              : []),
          ],
    }
  }

  return (
    <PositionsTable
      title={t('account.delegatedAssets')}
      tooltip={t('account.delegatedTooltip')}
      columns={['validator', 'status', 'amount', 'rewards'].map(name => t(`delegation.${name}`))}
      rows={delegations.map(toRow)}
    >
      <StakeMoreButton
        account={account}
        onClick={() =>
          dispatch(openModal('MODAL_EVM_DELEGATE', { account, source: 'Account Page' }))
        }
        label={t(`${texts}.delegation.cta`)}
      />
    </PositionsTable>
  )
}

type UnbondingsProps = { account: Account; unbondings: StakingUnbonding[] }

function Unbondings({ account, unbondings }: UnbondingsProps) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const locale = useDisplayLocale()
  const unit = useAccountUnit(account)

  function toRow(unbonding: StakingUnbonding, index: number): PositionRow {
    const { positionId, validatorAddress, validatorId, amount, completionDate } = unbonding
    const { withdrawId } = unbonding
    const isReady = unbonding.status === 'withdrawable'
    const tooltip = t(`${texts}.undelegation.${isReady ? 'readyTooltip' : 'timelockTooltip'}`)
    const isDated = completionDate.getTime() > 0
    return {
      key: positionId ?? `${validatorAddress} ${index}`,
      validator: {
        name: getValidatorName(unbonding),
        onClick: () => openValidatorPage(account, validatorAddress),
      },
      cells: [
        <PositionStatus key="status" status={isReady ? 'active' : 'waiting'} tooltip={tooltip} />,
        <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
        isDated
          ? completionDate.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })
          : 'N/A',
      ],
      testId: 'manage-undelegation',
      // Other chains pay it out by themselves.
      actions:
        withdrawId === undefined
          ? []
          : [
              {
                key: 'WITHDRAW',
                label: t(`${texts}.withdraw.cta`),
                disabled: !isWithdrawable(unbonding),
                ...(!isReady && { tooltip }),
                onClick: () =>
                  dispatch(
                    openModal('MODAL_EVM_WITHDRAW', {
                      account,
                      validatorAddress,
                      validatorId,
                      amount,
                      withdrawId,
                      source: 'Account Page',
                    }),
                  ),
              },
            ],
    }
  }

  const ordered = unbondings.toSorted(
    (one, other) => one.completionDate.getTime() - other.completionDate.getTime(),
  )
  return (
    <PositionsTable
      title={t('account.undelegating')}
      columns={['validator', 'status', 'amount', 'completionDate'].map(name =>
        t(`delegation.${name}`),
      )}
      rows={ordered.map(toRow)}
    />
  )
}
