import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { listCardSteps } from '#packages/pay/flow-pay-card/card-steps.ts'
import { hasNoCard } from '#renderer/screens/card-pieces/session/use-card-status.ts'
import { useCardTransactions } from '#renderer/screens/card-pieces/transactions/use-card-transactions.ts'
import type { CardWalletsModel } from '../assets/use-card-wallets.ts'

/** How far the user has come with the card, as its issuer tells. */
export function useCardOnboardingSteps(funds: CardWalletsModel) {
  const user = useAskedAgain(cardApi.useGetCardUserQuery())
  const card = cardApi.useGetCardStatusQuery()
  const payments = useCardTransactions()
  const isWithoutCard = hasNoCard(card)
  const steps = listCardSteps({
    user: user.data,
    hasCard: card.data !== undefined,
    wallets: funds.wallets,
    transactions: card.data ? payments.transactions : [],
  })
  const isKnown =
    user.data !== undefined &&
    (isWithoutCard ||
      (card.data !== undefined &&
        !funds.isLoading &&
        !funds.isError &&
        ['ready', 'empty'].includes(payments.state)))
  return { steps, user: user.data, card: card.data, isKnown }
}
