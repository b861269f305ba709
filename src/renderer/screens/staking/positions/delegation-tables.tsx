import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { StakingDelegation, StakingUnbonding } from '#core/model/staking.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { getValidatorName } from '../fields/delegations.ts'
import { findValidatorPage, openPage } from './open-validator-page.ts'
import { PositionStatus, type PositionStatusProps } from './position-status.tsx'
import { type PositionAction, type PositionRow, PositionsTable } from './positions-table.tsx'

export type DelegationStatus = PositionStatusProps['status']

export type DelegationTablesProps = {
  account: Account
  /** What can be done with a stake. */
  listActions(delegation: StakingDelegation): PositionAction[]
  /** Missing where the chain pays out by itself. */
  listUnbondingActions?(unbonding: StakingUnbonding): PositionAction[]
  /** In place of the day on which it can be used again. */
  completion?: { column: string; draw(unbonding: StakingUnbonding): ReactNode }
  /** For chains that pay rewards in another coin, too. Nothing where the stake has none of it. */
  drawRewards?(delegation: StakingDelegation): ReactNode
  /** For stakes that do not name their validator. */
  nameOf?(address: string): string
  iconOf?(address: string): ReactNode
  /** Whether a validator earns nothing. */
  isIdle?(address: string): boolean
  /** What it means to be staked, where that binds nothing. */
  tooltip?: string
  /** In place of "Earns rewards", "Earns rewards soon" and "Earns nothing". */
  describeStatus?(status: DelegationStatus): string
  /** `<testId>-row-0` and `<testId>-button-0` are the first stake's; else "manage-delegation". */
  testId?: string
  /** Stands beside the title, such as a `StakeMoreButton`. */
  children?: ReactNode
}

/** What the account's `stakingResources` say: what is staked, and what is on its way back. */
export function DelegationTables(props: DelegationTablesProps) {
  const { account, listActions, listUnbondingActions, nameOf, iconOf, testId, children } = props
  const { t } = useTranslation()
  const { describeStatus = status => t(`staking.status.${status}`), completion } = props
  const locale = useDisplayLocale()
  const unit = useAccountUnit(account)
  const { delegations = [], unbondings = [] } = account.stakingResources ?? {}

  const describe = (stake: StakingDelegation | StakingUnbonding): PositionRow['validator'] => {
    const { validatorAddress: address, validatorName, validatorId } = stake
    const isNamed = validatorName ?? validatorId
    const page = address && findValidatorPage(account, address)
    return {
      name: isNamed || !nameOf ? getValidatorName(stake) : nameOf(address),
      icon: iconOf?.(address),
      ...(page && { onClick: () => openPage(page) }),
    }
  }
  const write = (key: string, value: StakingDelegation['amount']) => (
    <CurrencyUnitValue key={key} showCode unit={unit} value={value} />
  )

  function toRow(delegation: StakingDelegation, index: number): PositionRow {
    const { positionId, validatorAddress, amount, pendingRewards } = delegation
    const status = statuses[delegation.status] ?? 'inactive'
    return {
      key: positionId ?? `${validatorAddress} ${delegation.status}`,
      validator: describe(delegation),
      cells: [
        <PositionStatus
          key="status"
          status={status}
          tooltip={describeStatus(status)}
          isIdle={props.isIdle?.(validatorAddress)}
        />,
        write('amount', amount),
        props.drawRewards?.(delegation) ?? write('rewards', pendingRewards),
      ],
      testId: testId ? `${testId}-button-${index}` : 'manage-delegation',
      ...(testId && { rowTestId: `${testId}-row-${index}` }),
      actions: listActions(delegation),
    }
  }

  function toUnbondingRow(unbonding: StakingUnbonding, index: number): PositionRow {
    const { positionId, validatorAddress, amount, completionDate } = unbonding
    const isReady = unbonding.status === 'withdrawable'
    const tooltip = t(`staking.status.${isReady ? 'ready' : 'held'}`)
    return {
      key: positionId ?? `${validatorAddress} ${index}`,
      validator: describe(unbonding),
      cells: [
        <PositionStatus key="status" status={isReady ? 'active' : 'waiting'} tooltip={tooltip} />,
        write('amount', amount),
        completion?.draw(unbonding) ??
          (completionDate.getTime() > 0
            ? completionDate.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })
            : 'N/A'),
      ],
      testId: 'manage-undelegation',
      actions: (listUnbondingActions?.(unbonding) ?? []).map(action => ({
        ...(action.disabled && { tooltip }),
        ...action,
      })),
    }
  }

  const columns = (...names: string[]) => names.map(name => t(`delegation.${name}`))
  const firstBack = unbondings.toSorted(
    (one, other) => one.completionDate.getTime() - other.completionDate.getTime(),
  )
  return (
    <>
      <PositionsTable
        title={t('account.delegatedAssets')}
        tooltip={props.tooltip ?? t('account.delegatedTooltip')}
        columns={columns('validator', 'status', 'amount', 'rewards')}
        rows={delegations.map(toRow)}
      >
        {children}
      </PositionsTable>
      <PositionsTable
        title={t('account.undelegating')}
        columns={[
          ...columns('validator', 'status', 'amount'),
          completion?.column ?? t('delegation.completionDate'),
        ]}
        rows={firstBack.map(toUnbondingRow)}
      />
    </>
  )
}

/** Other delegations earn nothing, since their validator does not work. */
const statuses: Partial<Record<string, DelegationStatus>> = {
  active: 'active',
  bonded: 'active',
  activating: 'waiting',
}
