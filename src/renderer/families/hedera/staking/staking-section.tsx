import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import { ActionSection } from '#renderer/screens/staking/positions/action-section.tsx'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useStakeActions } from '../use-stake-actions.ts'
import { useNodes } from './use-nodes.ts'

/** With which node the account earns. */
export default function StakingSection({ account }: { account: Account }) {
  const isStaked = !!account.stakingResources?.delegations.length
  return isStaked ? <Stake account={account} /> : <Invitation account={account} />
}

function Invitation({ account }: { account: Account }) {
  const { t } = useTranslation()
  const { getCanStakeCurrency } = useStakePrograms()
  const [action] = useStakeActions({ account, source: 'Account Page' })
  const { id, ticker } = account.currency
  if (!action || !getCanStakeCurrency(id)) return null
  return (
    <ActionSection
      title={t('delegation.earnRewards')}
      description={t('delegation.delegationEarn', { name: ticker })}
      icon={Coins}
      action={t('hedera.delegation.flow.title')}
      onClick={action.onClick}
      helpUrl={getPageUrl('hederaStaking')}
    />
  )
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
