import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useValidatorGroups } from './use-validator-groups.tsx'

type Props = { operation: Operation; type: OperationType; account: AccountLike }

const withAmount: OperationType[] = ['LOCK', 'UNLOCK', 'VOTE', 'REVOKE']
const withGroup: OperationType[] = ['VOTE', 'ACTIVATE', 'REVOKE']

/** How much an operation moved, and which group it was about. */
export default function CeloOperationDetails({ operation, type, account }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const { celoOperationValue } = (operation.extra ?? {}) as { celoOperationValue?: unknown }
  const [group] = operation.recipients
  return (
    <>
      {withAmount.includes(type) && celoOperationValue !== undefined && (
        <DetailsRow label={t(`operation.type.${type}`)}>
          <CurrencyUnitValue
            showCode
            disableRounding
            unit={unit}
            value={new BigNumber(String(celoOperationValue))}
          />
        </DetailsRow>
      )}
      {withGroup.includes(type) && group && account.type === 'Account' && (
        <GroupRow account={account} address={group} />
      )}
    </>
  )
}

function GroupRow({ account, address }: { account: Account; address: string }) {
  const { t } = useTranslation()
  const { describe } = useValidatorGroups(account)
  return (
    <DetailsRow label={t('celo.delegation.validatorGroup')}>
      <Link asChild className="min-w-0">
        <button type="button" onClick={() => openValidatorPage(account, address)}>
          <span className="truncate">{describe(address).name}</span>
        </button>
      </Link>
    </DetailsRow>
  )
}
