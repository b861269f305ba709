import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { ValidatorLink } from '#renderer/screens/staking/positions/validator-link.tsx'
import { useValidatorGroups } from './use-validator-groups.tsx'

type Props = { operation: Operation; type: OperationType; account: AccountLike }

const withAmount: OperationType[] = ['LOCK', 'UNLOCK', 'VOTE', 'REVOKE']
const withGroup: OperationType[] = ['VOTE', 'ACTIVATE', 'REVOKE']

/** How much an operation moved, and which group it was about. */
export default function CeloOperationDetails({ operation, type, account }: Props) {
  const { t } = useTranslation()
  const { celoOperationValue } = (operation.extra ?? {}) as { celoOperationValue?: unknown }
  const [group] = operation.recipients
  return (
    <>
      {withAmount.includes(type) && celoOperationValue !== undefined && (
        <DetailsAmountRow
          account={account}
          label={t(`operation.type.${type}`)}
          amount={String(celoOperationValue)}
        />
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
      <ValidatorLink account={account} address={address}>
        <span className="truncate">{describe(address).name}</span>
      </ValidatorLink>
    </DetailsRow>
  )
}
