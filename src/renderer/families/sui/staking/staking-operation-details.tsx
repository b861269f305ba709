import type { StakeDetails } from '#coins/sui/history/movements.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { CurrencyUnitValue } from '#design/components/currency/currency-unit-value.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useSuiValidators } from '../validators/use-sui-validators.tsx'

type Props = { operation: Operation; account: AccountLike }

/** With whom an operation staked, and how much of it. */
export default function SuiOperationDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount }: Partial<StakeDetails> = operation.extra ?? {}
  if (account.type !== 'Account' || !validatorAddress || !stakedAmount) return null
  return (
    <Details
      account={account}
      isStake={operation.type === 'DELEGATE'}
      validatorAddress={validatorAddress}
      stakedAmount={stakedAmount}
    />
  )
}

type DetailsProps = StakeDetails & { account: Account; isStake: boolean }

function Details({ account, isStake, validatorAddress, stakedAmount }: DetailsProps) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const { nameOf } = useSuiValidators(account)
  const label = (name: string) => t(`operationDetails.extra.${name}`)
  return (
    <>
      <DetailsRow label={label(isStake ? 'delegatedTo' : 'undelegatedFrom')}>
        <Link asChild className="min-w-0">
          <button type="button" onClick={() => openValidatorPage(account, validatorAddress)}>
            <span className="truncate">{nameOf(validatorAddress)}</span>
          </button>
        </Link>
      </DetailsRow>
      <DetailsRow label={label(isStake ? 'delegatedAmount' : 'undelegatedAmount')}>
        <CurrencyUnitValue
          showCode
          disableRounding
          unit={unit}
          value={new BigNumber(stakedAmount)}
        />
      </DetailsRow>
    </>
  )
}
