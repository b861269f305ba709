import { getTezosStakingInfo, type TezosStakingInfo } from '#coins/tezos/account.ts'
import { isFinalizable } from '#coins/tezos/staking/stakes.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import {
  getDefaultExplorerView,
  getTransactionExplorerUrl,
} from '#core/currencies/explorer-views.ts'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { StakingPosition } from '#core/model/staking.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import {
  type PositionAction,
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useBakers } from './use-bakers.ts'

const source = 'Account Page'
const DAY = 24 * 3_600_000
/** It is a matter of days. */
const dateFormat = { month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const

/** With whom the account delegates and stakes, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account') return null
  const info = getTezosStakingInfo(account)
  return info.isDelegated || info.hasUnstaking ? <Tables account={account} info={info} /> : null
}

type Props = { account: Account; info: TezosStakingInfo }

function Tables({ account, info }: Props) {
  const { t } = useTranslation()
  const columns = (...names: string[]) => names.map(name => t(`delegation.${name}`))
  const delegation = useDelegationRow(account, info)
  const stake = useStakeRow(account, info)
  const toUnstakingRow = useUnstakingRow(account)
  return (
    <>
      <PositionsTable
        title={t('tezos.delegation.header')}
        columns={columns('validator', 'transactionID', 'amount', 'value', 'duration')}
        rows={info.isDelegated ? [delegation] : []}
      />
      <PositionsTable
        title={t('tezos.staking.header')}
        columns={columns('validator', 'amount', 'value')}
        rows={info.isStaked ? [stake] : []}
      />
      <PositionsTable
        title={t('tezos.unstaking.header')}
        columns={columns('validator', 'transactionID', 'amount', 'value', 'completionDate')}
        rows={info.unstakingPositions.map(toUnstakingRow)}
      />
    </>
  )
}

function useDelegationRow(account: Account, info: TezosStakingInfo): PositionRow {
  const { t } = useTranslation()
  const open = useOpen()
  const isStakingEnabled = useFeature('zvkTezosStaking').enabled
  const describe = useBaker(account)
  const { delegation, isStaked, delegateAddress, availableBalance } = info
  const days = Math.floor((Date.now() - Number(delegation?.operation.date ?? 0)) / DAY)

  /** Both send a stake on its way back, during which it earns nothing. */
  const change = (
    key: 'redelegate' | 'stopDelegation',
    reason: 'changeBaker' | 'endDelegation',
  ): PositionAction => {
    const eventType = key === 'redelegate' ? key : 'undelegate'
    return {
      key,
      label: t(`delegation.contextMenu.${key}`),
      onClick: isStaked
        ? open('MODAL_TEZOS_UNSTAKE_REQUIRED', { account, source, reason })
        : open('MODAL_DELEGATE', { account, source, eventType, stepId: 'summary' }),
    }
  }
  const actions: PositionAction[] = [
    {
      key: 'topUp',
      label: t('delegation.contextMenu.topUp'),
      onClick: open('MODAL_RECEIVE', {
        account,
        eventType: 'tezos',
        startWithWarning: delegation?.receiveShouldWarnDelegation,
        sourcePage: source,
      }),
    },
    ...(isStakingEnabled && !isStaked
      ? [
          {
            key: 'stake',
            label: t('tezos.delegation.contextMenu.stake'),
            onClick: open('MODAL_TEZOS_STAKE', { account, source, skipDelegation: true }),
          },
        ]
      : []),
    change('redelegate', 'changeBaker'),
    change('stopDelegation', 'endDelegation'),
  ]
  return {
    key: 'delegation',
    validator: describe(delegateAddress),
    cells: [
      <TransactionLink key="transaction" account={account} operation={delegation?.operation} />,
      ...listAmounts(account, availableBalance),
      !delegation
        ? '—'
        : days > 0
          ? t('delegation.durationDays', { count: days })
          : t('delegation.durationJustStarted'),
    ],
    testId: 'tezos-delegation-menu',
    isPending: delegation?.isPending,
    // Nothing can be changed before the chain has it.
    actions: delegation?.isPending ? [] : actions,
  }
}

function useStakeRow(account: Account, info: TezosStakingInfo): PositionRow {
  const { t } = useTranslation()
  const open = useOpen()
  const describe = useBaker(account)
  return {
    key: 'stake',
    validator: describe(info.delegateAddress),
    cells: listAmounts(account, info.stakedBalance),
    testId: 'tezos-staking-menu',
    actions: [
      {
        key: 'stakeMore',
        label: t('tezos.staking.contextMenu.stakeMore'),
        onClick: open('MODAL_TEZOS_STAKE', { account, source, skipDelegation: true }),
      },
      {
        key: 'unstake',
        label: t('tezos.staking.contextMenu.unstake'),
        onClick: open('MODAL_TEZOS_UNSTAKE', { account, source }),
      },
    ],
  }
}

function useUnstakingRow(account: Account) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const open = useOpen()
  const describe = useBaker(account)
  return (position: StakingPosition): PositionRow => {
    const { uid, delegate, amount, createdAt, details } = position
    const operation = account.operations.find(
      ({ type, date }) => type === 'UNSTAKE' && date.getTime() === createdAt?.getTime(),
    )
    const end = findEnd(createdAt, details?.unlockTime)
    const isReady = isFinalizable(position)
    const date = end?.toLocaleString(locale, dateFormat)
    return {
      key: uid,
      validator: describe(delegate),
      cells: [
        <TransactionLink key="transaction" account={account} operation={operation} />,
        ...listAmounts(account, amount),
        isReady
          ? t('tezos.unstaking.ready')
          : end && end.getTime() <= Date.now()
            ? t('tezos.unstaking.processing')
            : (date ?? '—'),
      ],
      testId: 'tezos-unstaking-menu',
      actions: isReady
        ? [
            {
              key: 'finalize',
              label: t('tezos.unstaking.finalize'),
              onClick: open('MODAL_TEZOS_FINALIZE', { account, source }),
            },
          ]
        : [],
    }
  }
}

/** The chain tells it; about as long it has always taken. */
function findEnd(createdAt: Date | undefined, unlockTime: unknown): Date | undefined {
  if (typeof unlockTime === 'string') return new Date(unlockTime)
  return createdAt && new Date(createdAt.getTime() + 4 * DAY)
}

function useBaker(account: Account) {
  const { nameOf, iconOf } = useBakers()
  return (address = ''): PositionRow['validator'] => ({
    name: nameOf(address),
    icon: iconOf(address),
    ...(address && { onClick: () => openValidatorPage(account, address) }),
  })
}

const listAmounts = (account: Account, value: BigNumber) => [
  <Amount key="amount" account={account} value={value} />,
  <CounterValue key="value" currency={account.currency} value={value} placeholder="—" />,
]

const Amount = ({ account, value }: { account: Account; value: BigNumber }) => (
  <CurrencyUnitValue showCode unit={useAccountUnit(account)} value={value} />
)

function TransactionLink({ account, operation }: { account: Account; operation?: Operation }) {
  if (!operation) return '—'
  const { hash } = operation
  const url = getTransactionExplorerUrl(getDefaultExplorerView(account.currency), hash)
  if (!url) return truncateMiddle(hash)
  return (
    <Link asChild className="min-w-0">
      <button type="button" onClick={() => openURL(url, 'OpenURL', {}, { sensitive: true })}>
        {truncateMiddle(hash)}
      </button>
    </Link>
  )
}
