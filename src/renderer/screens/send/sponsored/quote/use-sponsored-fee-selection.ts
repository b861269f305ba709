import { useEffect, useEffectEvent, useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike, TokenAccount } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import type { RentPhase } from '../rent/rent-state.ts'
import { getSponsoredMaxAmount } from './fee-asset.ts'
import type { SponsoredFeeQuote } from './use-sponsored-fee-quote.ts'

export const STANDARD_FEE_OPTION_ID = 'standard'

/** The transaction says itself who pays its fee, so that what is shown is what is signed. */
type SponsoredTransaction = TransactionCommon & { sponsored?: boolean }

type Choice = {
  sponsoredFeeOptionId: string | undefined
  available: boolean
  loading: boolean
  phase: RentPhase
  quote: SponsoredFeeQuote | null
  feeTokenAccount: TokenAccount | undefined
  account: AccountLike | null | undefined
  transaction: SponsoredTransaction | null | undefined
  updateTransaction: SendTransactionActions['updateTransaction']
}

export function useSponsoredFeeSelection({
  sponsoredFeeOptionId,
  available,
  loading,
  phase,
  quote,
  feeTokenAccount,
  account,
  transaction,
  updateTransaction,
}: Choice) {
  /** What "everything" came to beside the sponsored fee. */
  const [ownMax, setOwnMax] = useState<BigNumber | null>(null)
  const sponsoredSelected = sponsoredFeeOptionId !== undefined && !!transaction?.sponsored
  const sponsoredMaxAmount =
    quote && feeTokenAccount ? getSponsoredMaxAmount(feeTokenAccount, quote.value) : null

  const change = (changes: Partial<SponsoredTransaction>) =>
    updateTransaction(latest => ({ ...latest, ...changes }))

  function selectStandard() {
    updateTransaction((latest: SponsoredTransaction) => {
      const isOwnMax = ownMax && !latest.useAllAmount && latest.amount.eq(ownMax)
      const everything = { useAllAmount: true, amount: new BigNumber(0) }
      return { ...latest, sponsored: false, ...(isOwnMax && everything) }
    })
    setOwnMax(null)
  }

  function resetSelection() {
    setOwnMax(null)
    change({ sponsored: false })
  }

  // The fee comes out of the same balance, so the bridge cannot work out what is left.
  const fixesMax =
    sponsoredSelected &&
    available &&
    !!transaction?.useAllAmount &&
    account?.id === feeTokenAccount?.id &&
    !!sponsoredMaxAmount?.gt(0)
  const fixMax = useEffectEvent(() => {
    if (!sponsoredMaxAmount) return
    setOwnMax(sponsoredMaxAmount)
    change({ useAllAmount: false, amount: sponsoredMaxAmount })
  })
  useEffect(() => {
    if (fixesMax) fixMax()
  }, [fixesMax])

  // A transfer that counts on a sponsor who is gone would burn the sender's own coins.
  const hasLostSponsor = sponsoredSelected && !available && !loading && phase === 'idle'
  const fallBack = useEffectEvent(selectStandard)
  useEffect(() => {
    if (hasLostSponsor) fallBack()
  }, [hasLostSponsor])

  return {
    selectedFeeOptionId: sponsoredSelected ? sponsoredFeeOptionId : STANDARD_FEE_OPTION_ID,
    sponsoredSelected,
    selectSponsored: () => change({ sponsored: true }),
    selectStandard,
    resetSelection,
    sponsoredMaxAmount,
  }
}
