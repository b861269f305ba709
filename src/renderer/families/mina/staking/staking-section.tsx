import { getMinaDelegate } from '#coins/mina/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionsTable } from '#renderer/screens/staking/positions/positions-table.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

/** Who produces blocks with the account's coins. */
export default function MinaDelegationSection({ account }: { account: AccountLike }) {
  const delegate = getMinaDelegate(account)
  return account.type === 'Account' && delegate ? (
    <Delegation account={account} delegate={delegate} />
  ) : null
}

function Delegation({ account, delegate }: { account: Account; delegate: string }) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const { nameOf, iconOf } = useValidators(account.currency.id)
  return (
    <PositionsTable
      title={t('mina.delegation.listHeader')}
      tooltip={t('mina.delegation.tooltip')}
      columns={[t('delegation.validator'), t('delegation.delegated')]}
      rows={[
        {
          key: delegate,
          validator: {
            name: nameOf(delegate),
            icon: iconOf(delegate),
            onClick: () => openValidatorPage(account, delegate),
          },
          cells: [
            <CurrencyUnitValue
              key="amount"
              showCode
              disableRounding
              unit={unit}
              value={account.balance}
            />,
          ],
          testId: 'mina-staking-manage-button',
          actions: [
            {
              key: 'redelegate',
              label: t('mina.delegation.redelegate'),
              onClick: open('MODAL_MINA_STAKE', { account }),
            },
            {
              key: 'undelegate',
              label: t('mina.delegation.undelegate'),
              onClick: open('MODAL_MINA_STAKE', { account, mode: 'undelegate' }),
            },
          ],
        },
      ]}
    />
  )
}
