import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { StakingPosition } from '#core/model/staking.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import { PositionsTable } from '#renderer/screens/staking/positions/positions-table.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useTimeLeft } from './use-time-left.ts'

/** What the account has staked. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const [position] = account.type === 'Account' ? (account.stakingPositions ?? []) : []
  return account.type === 'Account' && position ? (
    <Stake account={account} position={position} />
  ) : null
}

/** Rewards come in another coin than the staked one. */
const rewardUnit = { name: 'sBTC', code: 'sBTC', magnitude: 8 }

const dialogs = { extend: 'MODAL_STACKS_EXTEND', undelegate: 'MODAL_STACKS_UNSTAKE' } as const

function Stake({ account, position }: { account: Account; position: StakingPosition }) {
  const { t } = useTranslation()
  const open = useOpen()
  const write = useAmountWriter({ disableRounding: true })
  const unit = useAccountUnit(account)
  const timeLeft = useTimeLeft(position)
  const { delegate = '', state, amount, actions, details = {} } = position
  const isEnding = state === 'deactivating'
  const { amountRewarded: rewards } = details
  const offered = (['extend', 'undelegate'] as const).filter(action => actions.includes(action))
  return (
    <PositionsTable
      title={t('account.delegatedAssets')}
      columns={[
        t('stacks.stake.pool'),
        t('delegation.status'),
        t('delegation.amount'),
        t('stacks.stake.timeLeft'),
        t('delegation.rewards'),
      ]}
      rows={[
        {
          key: delegate,
          validator: {
            name: delegate.split('.')[1] ?? delegate,
            onClick: () => openValidatorPage(account, delegate),
          },
          cells: [
            <PositionStatus
              key="status"
              status={isEnding ? 'waiting' : 'active'}
              tooltip={t(`stacks.stake.${isEnding ? 'ending' : 'earning'}`)}
            />,
            <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
            timeLeft,
            typeof rewards === 'string' ? write(rewardUnit, new BigNumber(rewards)) : '–',
          ],
          testId: 'stacks-manage-stake',
          actions: offered.map(action => ({
            key: dialogs[action],
            label: t(`stacks.stake.actions.${action}`),
            onClick: open(dialogs[action], { account }),
          })),
        },
      ]}
    />
  )
}
