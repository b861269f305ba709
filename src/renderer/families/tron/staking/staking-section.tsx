import { getTronResources, type TronResources } from '#coins/tron/account.ts'
import type { TronVote } from '#coins/tron/intent.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import {
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useStakingApp } from '../use-stake-actions.ts'
import { RemainingVotes } from './remaining-votes.tsx'

/** Whom the account votes for, and what it will get back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const resources = getTronResources(account)
  if (account.type !== 'Account' || !resources) return null
  return (
    <>
      <Votes account={account} {...resources} />
      <Returning account={account} {...resources} />
    </>
  )
}

type Props = TronResources & { account: Account }

function Votes({ account, votes, tronPower }: Props) {
  const { t } = useTranslation()
  const { nameOf, iconOf } = useValidators(account.currency.id)
  const openApp = useStakingApp(account)
  const writePercent = usePercentWriter()
  const used = votes.reduce((sum, { voteCount }) => sum + voteCount, 0)
  const toRow = ({ address, voteCount, name }: TronVote): PositionRow => ({
    key: address,
    validator: {
      name: name || nameOf(address),
      icon: iconOf(address),
      onClick: () => openValidatorPage(account, address),
    },
    cells: [String(voteCount), writePercent((100 * voteCount) / used, 0)],
  })
  return (
    <>
      <RemainingVotes total={tronPower} used={used} onVote={openApp} />
      <PositionsTable
        title={t('tron.voting.title')}
        tooltip={t('tron.voting.tooltip')}
        columns={[t('tron.voting.representative'), t('tron.voting.votes'), t('tron.voting.share')]}
        rows={votes.map(toRow)}
      >
        {openApp && (
          <BaseButton size="sm" appearance="gray" onClick={openApp}>
            {t('common.manage')}
          </BaseButton>
        )}
      </PositionsTable>
    </>
  )
}

function Returning({ account, unFrozen }: Props) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const unit = useAccountUnit(account)
  const openApp = useStakingApp(account)
  const parts = (['bandwidth', 'energy'] as const)
    .flatMap(side => (unFrozen[side] ?? []).map(part => ({ ...part, side })))
    .sort((one, other) => Number(one.expireTime) - Number(other.expireTime))
  return (
    <PositionsTable
      title={t('account.undelegating')}
      tooltip={t('tron.returning.tooltip')}
      columns={[
        t('tron.resource'),
        t('delegation.status'),
        t('delegation.amount'),
        t('delegation.completionDate'),
      ]}
      rows={parts.map(({ side, amount, expireTime }, index) => {
        const isReady = expireTime.getTime() <= Date.now()
        const tooltip = t(`staking.status.${isReady ? 'ready' : 'held'}`)
        return {
          key: `${side} ${index}`,
          validator: { name: t(`account.${side}`) },
          cells: [
            <PositionStatus
              key="status"
              status={isReady ? 'active' : 'waiting'}
              tooltip={tooltip}
            />,
            <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
            expireTime.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' }),
          ],
          actions:
            isReady && openApp
              ? [{ key: 'withdraw', label: t('tron.returning.withdraw'), onClick: openApp }]
              : [],
        }
      })}
    />
  )
}
