import type { CeloAccount, CeloVote } from '#coins/celo/account.ts'
import { getVoteStatus } from '#coins/celo/staking/staking.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import {
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useValidatorGroups } from './use-validator-groups.tsx'

/** For whom the account has voted, or that it should. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const { celoResources } = account as CeloAccount
  if (account.type !== 'Account' || !celoResources) return null
  if (celoResources.votes.length > 0) return <Votes account={account} votes={celoResources.votes} />
  return celoResources.nonvotingLockedBalance.gt(0) ? <Invitation account={account} /> : null
}

const statusOf = { active: 'active', pending: 'waiting', awaitingActivation: 'waiting' } as const

function Votes({ account, votes }: { account: Account; votes: CeloVote[] }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const unit = useAccountUnit(account)
  const { describe } = useValidatorGroups(account)

  function toRow(vote: CeloVote): PositionRow {
    const { validatorGroup, index, amount, activatable, revokable } = vote
    const status = getVoteStatus(vote)
    const data = { account, vote, source: 'Account Page' }
    return {
      key: `${validatorGroup} ${index}`,
      validator: {
        ...describe(validatorGroup),
        onClick: () => openValidatorPage(account, validatorGroup),
      },
      cells: [
        <span key="status" className="flex items-center gap-8">
          <PositionStatus
            status={statusOf[status]}
            tooltip={t(`celo.delegation.${status}Tooltip`)}
          />
          {t(`celo.revoke.steps.vote.${status}`)}
        </span>,
        <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
      ],
      testId: 'manage-vote',
      actions: [
        ...(activatable
          ? [
              {
                key: 'MODAL_CELO_ACTIVATE',
                label: t('celo.delegation.actions.activate'),
                onClick: () => dispatch(openModal('MODAL_CELO_ACTIVATE', data)),
              },
            ]
          : []),
        {
          key: 'MODAL_CELO_REVOKE',
          label: t('celo.delegation.actions.revoke'),
          disabled: !revokable,
          ...(!revokable && { tooltip: t('celo.delegation.manageMultipleVoteWarning') }),
          onClick: () => dispatch(openModal('MODAL_CELO_REVOKE', data)),
        },
      ],
    }
  }

  return (
    <PositionsTable
      title={t('celo.delegation.votes')}
      columns={[
        t('celo.delegation.validatorGroup'),
        t('delegation.status'),
        t('delegation.amount'),
      ]}
      rows={votes.map(toRow)}
    >
      <BaseButton
        size="sm"
        appearance="gray"
        onClick={() =>
          dispatch(openModal('MODAL_CELO_MANAGE', { account, source: 'Account Page' }))
        }
      >
        {t('common.manage')}
      </BaseButton>
    </PositionsTable>
  )
}

function Invitation({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <Banner
      title={t('celo.delegation.invitation.title')}
      description={t('celo.delegation.invitation.description')}
      primaryAction={
        <BaseButton
          size="sm"
          onClick={() =>
            dispatch(openModal('MODAL_CELO_VOTE', { account, source: 'Account Page' }))
          }
        >
          {t('celo.vote.title')}
        </BaseButton>
      }
    />
  )
}
