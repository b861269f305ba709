import type { PolkadotOperationExtra } from '#coins/polkadot/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { TargetList } from './target-list.tsx'

type Props = { operation: Operation; account: AccountLike }

const amounts = ['bondedAmount', 'unbondedAmount', 'withdrawUnbondedAmount'] as const

/** How much an operation was about, whom it nominated, or whose work brought a reward. */
export default function PolkadotOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const extra = (operation.extra ?? {}) as PolkadotOperationExtra
  const { validators = [], validatorStash } = extra
  if (account.type !== 'Account') return null
  return (
    <>
      {amounts.map(name => {
        const amount = extra[name]
        return (
          amount && (
            <DetailsAmountRow
              key={name}
              account={account}
              label={t(`operationDetails.extra.${name}`)}
              amount={amount}
            />
          )
        )
      })}
      {validators.length > 0 && (
        <DetailsRow
          label={t('operationDetails.extra.validatorsCount', { number: validators.length })}
        >
          <TargetList account={account} validators={validators} />
        </DetailsRow>
      )}
      {validatorStash && (
        <DetailsRow label={t('operationDetails.extra.rewardFrom')}>
          <TargetList account={account} validators={[validatorStash]} />
        </DetailsRow>
      )}
    </>
  )
}
