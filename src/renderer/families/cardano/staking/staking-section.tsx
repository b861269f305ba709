import {
  type CardanoAccount,
  type CardanoDelegation,
  mustVoteFirst,
} from '#coins/cardano/account.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { getDefaultExplorerView, getStakePoolExplorerUrl } from '#core/currencies/explorer-views.ts'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { PositionsTable } from '#renderer/screens/staking/positions/positions-table.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

/** With which pool the account earns. One whose pool has closed still has its deposit there. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account') return null
  const { cardanoResources }: CardanoAccount = account
  const delegation = cardanoResources?.delegation
  return delegation?.status ? <Delegation account={account} delegation={delegation} /> : null
}

type Props = { account: Account; delegation: CardanoDelegation }

function Delegation({ account, delegation }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const { poolId, ticker, name, rewards } = delegation
  const view = getDefaultExplorerView(account.currency)
  const page = poolId && getStakePoolExplorerUrl(view, poolId)
  const poolName = poolId ? truncateMiddle(poolId) : t('cardano.delegation.noPool')
  const write = (testId: string, value: BigNumber) => (
    <span key={testId} data-testid={testId}>
      <CurrencyUnitValue showCode unit={unit} value={value} />
    </span>
  )
  const leaving = mustVoteFirst(delegation)
    ? 'MODAL_CARDANO_UNDELEGATE_SELF_TX_INFO'
    : 'MODAL_CARDANO_UNDELEGATE'
  return (
    <PositionsTable
      title={t('account.delegatedAssets')}
      tooltip={t('cardano.delegation.tooltip')}
      columns={[t('cardano.delegation.pool'), t('delegation.amount'), t('delegation.rewards')]}
      rows={[
        {
          key: 'delegation',
          rowTestId: 'delegation-row',
          validator: {
            name: ticker ? `${ticker} - ${name}` : poolName,
            testId: 'delegation-pool-name',
            ...(page && { onClick: () => openURL(page) }),
          },
          cells: [
            write('delegation-amount', account.balance),
            write('delegation-rewards', rewards),
          ],
          testId: 'delegation-context-menu-button',
          actions: [
            {
              key: 'MODAL_CARDANO_DELEGATE',
              testId: 'delegation-redelegate-button',
              label: t('cardano.delegation.changeDelegation'),
              onClick: open('MODAL_CARDANO_DELEGATE', { account }),
            },
            {
              key: leaving,
              testId: 'delegation-undelegate-button',
              label: t('delegation.contextMenu.stopDelegation'),
              onClick: open(leaving, { account }),
            },
          ],
        },
      ]}
    />
  )
}
