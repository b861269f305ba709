import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useNodes } from './use-nodes.ts'

/** With which node the account earns. */
export default function StakingSection({ account }: { account: Account }) {
  return account.stakingResources?.delegations.length ? <Stake account={account} /> : null
}

function Stake({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const { nameOf, iconOf, find } = useNodes(account)
  const data = { account, source: 'Account Page' }
  const texts = 'hedera.account.bodyHeader.delegatedPositions.actions'
  return (
    <DelegationTables
      account={account}
      nameOf={nameOf}
      iconOf={iconOf}
      tooltip={t('hedera.account.balanceFooter.delegated.tooltip')}
      // There is one stake at most.
      describeStatus={status => {
        const [stake] = account.stakingResources?.delegations ?? []
        const isFull = status === 'active' && find(stake?.validatorAddress)?.details?.overstaked
        return t(isFull ? 'hedera.delegation.overstakedTooltip' : `staking.status.${status}`)
      }}
      listActions={({ pendingRewards }) => [
        {
          key: 'MODAL_HEDERA_REDELEGATION',
          label: t(`${texts}.redelegation`),
          onClick: open('MODAL_HEDERA_REDELEGATION', data),
        },
        {
          key: 'MODAL_HEDERA_UNDELEGATION',
          label: t(`${texts}.undelegation`),
          onClick: open('MODAL_HEDERA_UNDELEGATION', data),
        },
        {
          key: 'MODAL_HEDERA_CLAIM_REWARDS',
          label: t(`${texts}.claimRewards`),
          disabled: pendingRewards.isZero(),
          onClick: open('MODAL_HEDERA_CLAIM_REWARDS', data),
        },
      ]}
    />
  )
}
