import {
  getResources,
  hasActiveBond,
  hasPendingOfType,
  isBonded,
  mayWithdraw,
  type PolkadotNomination,
  type PolkadotResources,
} from '#coins/polkadot/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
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
import { useSyncWhile } from '#renderer/screens/staking/use-sync-while.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { usePolkadotValidators } from './use-polkadot-validators.ts'

const source = 'Account Page'

/** Whom the account nominates, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const resources = getResources(account)
  if (account.type !== 'Account' || !resources) return null
  if (isBonded(account)) return <Stake account={account} resources={resources} />
  return hasPendingOfType(account, 'BOND') ? <FirstBond account={account} /> : null
}

/** The next step has to wait until the chain has the bond. */
function FirstBond({ account }: { account: Account }) {
  const { t } = useTranslation()
  useSyncWhile(true, {
    accountId: account.id,
    every: 6000,
    times: 50,
    reason: 'polkadot-bond-loading',
  })
  return <Banner description={t('polkadot.nomination.hasPendingBondOperation')} />
}

type StakeProps = { account: Account; resources: PolkadotResources }

function Stake({ account, resources }: StakeProps) {
  const { t } = useTranslation()
  const open = useOpen()
  const { nominations, unlockings = [] } = resources
  return (
    <div className="flex flex-col gap-40">
      {!!nominations?.length && <Nominations account={account} nominations={nominations} />}
      {nominations?.length === 0 && hasActiveBond(account) && (
        <Banner
          appearance="warning"
          title={t('polkadot.nomination.emptyState.title')}
          description={t('polkadot.nomination.emptyState.description')}
          primaryAction={
            <BaseButton
              size="sm"
              appearance="transparent"
              onClick={open('MODAL_POLKADOT_NOMINATE', { account, source })}
            >
              {t('polkadot.nominate.title')}
            </BaseButton>
          }
          // The embedded app behind the header's button need not take a bond back.
          secondaryAction={
            <BaseButton
              size="sm"
              appearance="transparent"
              onClick={open('MODAL_POLKADOT_MANAGE', { account, source })}
            >
              {t('common.manage')}
            </BaseButton>
          }
        />
      )}
      {unlockings.length > 0 && <Unlockings account={account} resources={resources} />}
    </div>
  )
}

const looks = { active: 'active', inactive: 'waiting', waiting: 'waiting' } as const

type NominationsProps = { account: Account; nominations: PolkadotNomination[] }

function Nominations({ account, nominations }: NominationsProps) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const writePercent = usePercentWriter()
  const { find, nameOf, iconOf, isIdle } = usePolkadotValidators(account)

  function toRow({ address, status, value }: PolkadotNomination): PositionRow {
    const text = `polkadot.nomination.${status ?? 'notValidator'}`
    const { commissionRate, balance = 0n } = find(address) ?? {}
    return {
      key: address,
      validator: {
        name: nameOf(address),
        icon: iconOf(address),
        onClick: () => openValidatorPage(account, address),
      },
      cells: [
        <span key="status" className="flex items-center gap-8">
          <PositionStatus
            status={status ? looks[status] : 'inactive'}
            tooltip={t(`${text}Tooltip`)}
            isIdle={isIdle(address)}
          />
          {t(text)}
        </span>,
        value.gt(0) ? <CurrencyUnitValue key="amount" showCode unit={unit} value={value} /> : '-',
        commissionRate ? writePercent(Number(commissionRate) * 100) : '-',
        balance > 0n ? (
          <CurrencyUnitValue
            key="total"
            showCode
            unit={unit}
            value={new BigNumber(String(balance))}
          />
        ) : (
          '-'
        ),
      ],
    }
  }

  return (
    <PositionsTable
      title={t('polkadot.nomination.header')}
      tooltip={t('polkadot.nomination.headerTooltip')}
      columns={[
        t('delegation.validator'),
        t('delegation.status'),
        t('delegation.amount'),
        t('staking.commission'),
        t('polkadot.nomination.totalStake'),
      ]}
      rows={nominations.map(toRow)}
    >
      <BaseButton
        size="sm"
        appearance="gray"
        onClick={open('MODAL_POLKADOT_MANAGE', { account, source })}
      >
        {t('common.manage')}
      </BaseButton>
    </PositionsTable>
  )
}

function Unlockings({ account, resources }: StakeProps) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const locale = useAppSelector(localeSelector)
  const { unlockings = [] } = resources
  return (
    <PositionsTable
      title={t('polkadot.unlockings.header')}
      tooltip={t('polkadot.unlockings.headerTooltip')}
      columns={[t('delegation.status'), t('delegation.amount'), t('delegation.completionDate')]}
      rows={unlockings.map(({ amount, completionDate }, index) => {
        const isReady = completionDate.getTime() <= Date.now()
        const state = t(`polkadot.unlockings.${isReady ? 'unbonded' : 'unbonding'}`)
        return {
          key: `${index} ${completionDate.getTime()}`,
          validator: {
            name: state,
            icon: <PositionStatus status={isReady ? 'active' : 'waiting'} tooltip={state} />,
          },
          cells: [
            <CurrencyUnitValue key="amount" showCode disableRounding unit={unit} value={amount} />,
            isReady
              ? '-'
              : completionDate.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' }),
          ],
        }
      })}
    >
      <div className="flex gap-8">
        <BaseButton
          size="sm"
          appearance="gray"
          onClick={open('MODAL_POLKADOT_REBOND', { account, source })}
        >
          {t('polkadot.rebond.title')}
        </BaseButton>
        <BaseButton
          size="sm"
          appearance="gray"
          disabled={!mayWithdraw(account)}
          onClick={open('MODAL_POLKADOT_SIMPLE_OPERATION', {
            account,
            source,
            mode: 'withdrawUnbonded',
          })}
        >
          {t('polkadot.unlockings.withdraw')}
        </BaseButton>
      </div>
    </PositionsTable>
  )
}
