import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { OperationStake, StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { readUsdc, usdcUnit } from './rewards.ts'

type Extra = {
  validators?: { address: string; amount: string }[]
  sourceValidator?: string
  otherRewards?: Record<string, string>
  memo?: string
}
type Props = { operation: Operation; account: AccountLike }

/** Which validators an operation was about, and what it brought beside the coin. */
export default function CosmosOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const write = useAmountWriter()
  const { validators = [], sourceValidator, otherRewards, memo }: Extra = operation.extra ?? {}
  const dollars = readUsdc(otherRewards)
  const isMove = sourceValidator !== undefined && account.type === 'Account'
  return (
    <>
      {validators.map(({ address, amount }, index) =>
        isMove ? (
          <StakeRows
            // Several may go to one validator.
            key={`${address} ${index.toString()}`}
            account={account}
            validators={{ redelegatedFrom: sourceValidator, redelegatedTo: address }}
            amount={['redelegatedAmount', new BigNumber(amount)]}
          />
        ) : (
          <OperationStake
            key={`${address} ${index.toString()}`}
            operation={operation}
            account={account}
            validatorAddress={address}
            amount={amount}
          />
        ),
      )}
      {dollars.gt(0) && (
        <DetailsRow label={t('delegation.rewards')}>{write(usdcUnit, dollars)}</DetailsRow>
      )}
      {memo && <OperationDetailsExtraFields operation={{ ...operation, extra: { memo } }} />}
    </>
  )
}
