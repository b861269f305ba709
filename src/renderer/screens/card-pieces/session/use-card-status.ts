import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'

type Options = { skip?: boolean; refetchOnMountOrArgChange?: boolean }

/** How the user's card is. Nobody asks again and again about one that was never ordered. */
export function useCardStatus(options?: Options) {
  const card = cardApi.useGetCardStatusQuery(undefined, options)
  const isWithout = hasNoCard(card)
  const asked = useAskedAgain(isWithout ? { ...card, error: undefined } : card)
  return isWithout ? card : asked
}

/** The issuer knows the user, who has ordered no card. */
export function hasNoCard({ data, error }: { data?: unknown; error?: unknown }): boolean {
  return data === undefined && (error as { status?: number } | undefined)?.status === 404
}
