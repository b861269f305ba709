import {
  getActivePercent,
  getPositionActions,
  getPositionState,
  type SolanaStakeAction,
} from '#coins/solana/staking/positions.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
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
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import type { SolanaStakeWithMeta } from '../modals.ts'
import {
  nameValidator,
  useIsIdle,
  useSolanaStakesWithMeta,
  validatorIcon,
} from './use-solana-validators.tsx'

const texts = 'solana.delegation'

/** What the account has staked, or that it could. */
export default function StakingSection({ account }: { account: AccountLike }) {
  return account.type === 'Account' ? <Stakes account={account} /> : null
}

const modalOf = {
  activate: 'MODAL_SOLANA_DELEGATION_ACTIVATE',
  reactivate: 'MODAL_SOLANA_DELEGATION_REACTIVATE',
  deactivate: 'MODAL_SOLANA_DELEGATION_DEACTIVATE',
  withdraw: 'MODAL_SOLANA_DELEGATION_WITHDRAW',
} as const satisfies Record<SolanaStakeAction, string>

const statusOf = {
  active: 'active',
  activating: 'waiting',
  deactivating: 'waiting',
  inactive: 'inactive',
} as const

function Stakes({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const writePercent = usePercentWriter()
  const unit = useAccountUnit(account)
  const stakes = useSolanaStakesWithMeta(account)
  const isIdle = useIsIdle(account)
  if (stakes.length === 0)
    return account.spendableBalance.gt(0) ? <Invitation account={account} /> : null

  function toRow(stakeWithMeta: SolanaStakeWithMeta, index: number): PositionRow {
    const { stake, meta } = stakeWithMeta
    const { positionId, validatorAddress, amount, withdrawableAmount = new BigNumber(0) } = stake
    const { url } = meta.validator
    const icon = validatorIcon(meta.validator)
    const state = getPositionState(stake)
    return {
      key: positionId ?? String(index),
      validator: {
        name: nameValidator(stakeWithMeta),
        ...(icon && { icon }),
        ...(validatorAddress && {
          onClick: () => (url ? openURL(url) : openValidatorPage(account, validatorAddress)),
        }),
      },
      cells: [
        <span key="status" className="flex items-center gap-8">
          <PositionStatus
            status={statusOf[state]}
            tooltip={t(`${texts}.${state === 'active' ? 'activeTooltip' : 'inactiveTooltip'}`)}
            isIdle={isIdle(validatorAddress)}
          />
          {t(`${texts}.states.${state}`)}
        </span>,
        // Shortened, or they would not fit. The dialogs tell them to the last digit.
        <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
        writePercent(validatorAddress ? getActivePercent(stake) : 0),
        <CurrencyUnitValue key="withdrawable" showCode unit={unit} value={withdrawableAmount} />,
      ],
      testId: 'manage-stake',
      actions: getPositionActions(stake).map(action => ({
        key: modalOf[action],
        label: t(`${texts}.${action}.flow.title`),
        onClick: () => dispatch(openModal(modalOf[action], { account, stakeWithMeta })),
      })),
    }
  }

  return (
    <PositionsTable
      title={t(`${texts}.listHeader`)}
      tooltip={t(`${texts}.delegatedInfoTooltip`)}
      columns={[
        t('delegation.validator'),
        t('delegation.status'),
        t('delegation.delegated'),
        t(`${texts}.states.active`),
        t(`${texts}.withdrawableTitle`),
      ]}
      rows={stakes.map(toRow)}
    >
      <StakeMoreButton
        id="account-delegate-button"
        account={account}
        onClick={() =>
          dispatch(openModal('MODAL_SOLANA_DELEGATE', { account, source: 'Account Page' }))
        }
        label={t(`${texts}.delegate`)}
      />
    </PositionsTable>
  )
}

function Invitation({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const url = useLocalizedWebsiteUrl(getPageUrl('solanaStaking'))
  return (
    <Banner
      description={t(`${texts}.emptyState.description`, { name: account.currency.name })}
      primaryAction={
        <BaseButton
          size="sm"
          icon={Coins}
          onClick={() => dispatch(openModal('MODAL_SOLANA_REWARDS_INFO', { account }))}
        >
          {t(`${texts}.emptyState.delegation`)}
        </BaseButton>
      }
      secondaryAction={
        url && (
          <BaseButton size="sm" appearance="no-background" onClick={() => openURL(url)}>
            {t(`${texts}.emptyState.info`)}
          </BaseButton>
        )
      }
    />
  )
}
