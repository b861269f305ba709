import { useEffect, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { RawTransactionReview } from '#core/model/coin-module-descriptor.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Amount } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { FeeProblem } from '#renderer/screens/flow-frame/fees/fee-problem.tsx'
import type { SignRawTransactionRequest } from '../modals.ts'
import { SignerRow } from '../signer-row.tsx'

type Props = Pick<SignRawTransactionRequest, 'account' | 'parentAccount' | 'transaction'>

/** What the bytes of somebody else do, before the device is asked. */
export function RawTransactionSummary({ account, parentAccount, transaction }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const review = useRawReview(mainAccount, transaction)
  if (review === undefined) return <SignerRow account={account} />
  return (
    <Box flow={4}>
      {review?.warnings?.map(warning => (
        <ErrorBanner key={warning.name} error={warning} warning mb={0} />
      ))}
      <Box>
        {review?.kind && <SummaryRow label={t('sign.raw.kind')}>{review.kind}</SummaryRow>}
        <SignerRow account={account} />
        {review && <ReviewRows account={mainAccount} review={review} />}
      </Box>
      {!review && <Alert type="warning">{t('sign.raw.onlyDevice')}</Alert>}
    </Box>
  )
}

function ReviewRows({ account, review }: { account: Account; review: RawTransactionReview }) {
  const { t } = useTranslation()
  const { currency } = account
  const [unit] = currency.units
  const { payments, details = [], fee, spent } = review
  const [{ amount } = { amount: undefined }] = payments
  return (
    <>
      {payments.map(({ recipient, amount }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change their places
        <SummaryRow key={place} label={t('send.steps.details.to')}>
          {recipient && <WholeAddress address={recipient} />}
          {typeof amount === 'string' ? (
            amount
          ) : (
            <Amount amount={amount} unit={unit} currency={currency} />
          )}
        </SummaryRow>
      ))}
      {details.map(([name, value]) => (
        <SummaryRow key={`${name} ${value}`} label={name}>
          {value}
        </SummaryRow>
      ))}
      {fee && (
        <SummaryRow label={t('send.steps.details.fees')}>
          <Amount amount={fee} unit={unit} currency={currency} />
          <FeeProblem
            account={account}
            status={{
              estimatedFees: fee,
              amount: typeof amount === 'object' ? amount : fee.times(0),
              errors: {},
              warnings: {},
            }}
          />
        </SummaryRow>
      )}
      {spent && (
        <SummaryRow label={t('sign.raw.spent')}>
          <Amount amount={spent} unit={unit} currency={currency} />
        </SummaryRow>
      )}
    </>
  )
}

/** Nothing while it is being read, null when the wallet cannot. */
function useRawReview(account: Account, transaction: string) {
  const [review, setReview] = useState<RawTransactionReview | null>()
  useEffect(() => {
    let isLatest = true
    readReview(account, transaction).then(found => isLatest && setReview(found))
    return () => {
      isLatest = false
    }
  }, [account, transaction])
  return review
}

async function readReview(account: Account, transaction: string) {
  try {
    const read = await loadCoinModulePart(getFamilyOfAccount(account), 'loadRawReview')
    return read?.({ account, transaction }) ?? null
  } catch (error) {
    log('raw-transaction', 'it cannot be read', { error })
    return null
  }
}
