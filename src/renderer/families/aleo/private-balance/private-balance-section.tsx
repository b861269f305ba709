import { type AleoAccount, findPrivateBalance, getTransparentBalance } from '#coins/aleo/account.ts'
import { canSendAleo } from '#coins/aleo/config.ts'
import { getAccountCurrency, listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Lock } from '#design/norva/icons/icon-set.tsx'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { usePrivateSync } from './use-private-sync.ts'

type Props = {
  /** The account itself, or one of its tokens. */
  account: AccountLike
  mainAccount: AleoAccount
}

/** What the account holds where everybody sees it, and where nobody else does. */
export function PrivateBalanceSection({ account, mainAccount }: Props) {
  const { t } = useTranslation()
  // Only the older account page has one for each token, too.
  const tokens = listTokenAccounts(account).filter(({ balance }) => balance.gt(0))
  const column = (name: string, value: string | BigNumber) => ({
    label: t(`aleo.account.${name}`),
    tooltip: t(`aleo.account.${name}Tooltip`),
    value,
  })
  return (
    <section className="flex flex-col gap-16" data-testid="aleo-private-balance">
      <Subheader>
        <SubheaderRow>
          <SubheaderTitle>{t('aleo.account.title')}</SubheaderTitle>
        </SubheaderRow>
      </Subheader>
      <div className="flex flex-col gap-16 rounded-md bg-surface p-16">
        {[account, ...tokens].map(holder => (
          <BalanceColumns
            key={holder.id}
            account={holder}
            columns={[
              column('public', getTransparentBalance(holder)),
              column('private', findPrivateBalance(holder) ?? '***'),
            ]}
          />
        ))}
        <Controls account={mainAccount} ticker={getAccountCurrency(account).ticker} />
      </div>
    </section>
  )
}

function Controls({ account, ticker }: { account: AleoAccount; ticker: string }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (!canSendAleo(account.currency.id)) {
    return <p className="body-3 text-muted">{t('aleo.account.noService', { ticker })}</p>
  }
  if (account.aleoResources) return <SyncControls account={account} />
  return (
    <div className="flex flex-wrap items-center justify-between gap-16">
      <p className="body-3 max-w-480 text-muted">{t('aleo.account.invitation', { ticker })}</p>
      <BaseButton
        size="sm"
        icon={Lock}
        data-testid="aleo-share-view-key"
        onClick={open('MODAL_ALEO_VIEW_KEY', { accounts: [account] })}
      >
        {t('aleo.account.activate')}
      </BaseButton>
    </div>
  )
}

const syncTestIds = {
  startSync: 'start-private-sync-button',
  syncAgain: 'sync-again-button',
  stopSync: 'stop-private-sync-button',
}

function SyncControls({ account }: { account: AleoAccount }) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const { progress, isRunning, error, start, stop } = usePrivateSync(account)
  const { lastPrivateSyncDate: lastDate } = account.aleoResources ?? {}
  const name = isRunning ? 'stopSync' : lastDate ? 'syncAgain' : 'startSync'
  const date = lastDate?.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <>
      {error && <ErrorBanner error={error} mb={0} />}
      <div className="flex flex-wrap items-center justify-between gap-16">
        <p className="body-3 text-muted" role="status">
          {isRunning
            ? t('aleo.account.syncButton.running', { progress })
            : date
              ? t('aleo.account.syncButton.lastSync', { date })
              : t('aleo.account.syncButton.never')}
        </p>
        <BaseButton
          size="sm"
          appearance="gray"
          data-testid={syncTestIds[name]}
          onClick={() => (isRunning ? stop() : void start())}
        >
          {t(`aleo.account.syncButton.${name}`)}
        </BaseButton>
      </div>
    </>
  )
}
