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
import { useSolanaValidators } from './use-solana-validators.tsx'

type Props = { operation: Operation; account: AccountLike }

/** Which stake an operation was about. */
export default function SolanaOperationDetails({ operation, account }: Props) {
  const { stake } = (operation.extra ?? {}) as SolanaOperationExtra
  return (
    <>
      {stake && account.type === 'Account' && (
        <StakeDetails account={account} type={operation.type} stake={stake} />
      )}
      <OperationDetailsExtraFields operation={operation} />
    </>
  )
}

type DetailsProps = {
  account: Account
  type: string
  stake: NonNullable<SolanaOperationExtra['stake']>
}

function StakeDetails({ account, type, stake }: DetailsProps) {
  const { t } = useTranslation()
  const { validators } = useSolanaValidators(account)
  const { address, validator } = stake
  const amount = new BigNumber(String(stake.amount))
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
  return type === 'STAKE' && validator ? (
    <OperationVotes
      account={account}
      votes={[
        {
          address: validator,
          name: validators.find(({ voteAccount }) => voteAccount === validator)?.name,
          votes: amount,
        },
      ]}
    />
  ) : null
}
