import type { SolanaOperationExtra } from '#coins/solana/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { OperationVotes } from '#renderer/screens/staking/positions/operation-votes.tsx'
import { useSolanaStakesWithMeta } from './use-solana-validators.tsx'

type Props = { operation: Operation; account: AccountLike }

/** Which stake an operation was about. */
export default function SolanaOperationDetails({ operation, account }: Props) {
  const { stake } = (operation.extra ?? {}) as SolanaOperationExtra
  return (
    <>
      {stake && account.type === 'Account' && (
        <StakeDetails
          account={account}
          type={operation.type}
          address={stake.address}
          amount={new BigNumber(String(stake.amount))}
        />
      )}
      <OperationDetailsExtraFields operation={operation} />
    </>
  )
}

type DetailsProps = { account: Account; type: string; address: string; amount: BigNumber }

function StakeDetails({ account, type, address, amount }: DetailsProps) {
  const { t } = useTranslation()
  // The chain's history does not name the validator, but a stake that is still there does.
  const found = useSolanaStakesWithMeta(account).find(({ stake }) => stake.positionId === address)
  const { validatorAddress } = found?.stake ?? {}
  if (type === 'WITHDRAW')
    return (
      <>
        <DetailsRow label={t('operationDetails.extra.withdrawnFrom')}>
          <SplitAddress value={address} />
        </DetailsRow>
        <DetailsAmountRow
          account={account}
          label={t('operationDetails.extra.withdrawnAmount')}
          amount={amount}
        />
      </>
    )
  return type === 'STAKE' && found && validatorAddress ? (
    <OperationVotes
      account={account}
      votes={[
        {
          address: validatorAddress,
          name: found.meta.validator.name,
          votes: amount.gt(0) ? amount : found.stake.amount,
        },
      ]}
    />
  ) : null
}
