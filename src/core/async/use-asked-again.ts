import { useEffect } from 'react'

/** Milliseconds. */
const REST = 10_000

type Query = { error?: object | undefined; refetch(): unknown }

/** Failures after which the wallet has asked again by itself, by the store's own object. */
const askedAgainAfter = new WeakSet<object>()

/**
 * Asks again soon after a failure, as long as somebody waits for the answer. The failure stays in sight
 * meanwhile: what comes and goes would move the page under the user's hands.
 */
export function useAskedAgain<Asked extends Query>(query: Asked): Asked {
  const { error, refetch } = query
  useEffect(() => {
    if (!error) return
    const timer = setTimeout(() => {
      askedAgainAfter.add(error)
      refetch()
    }, REST)
    return () => clearTimeout(timer)
  }, [error, refetch])
  return error && askedAgainAfter.has(error)
    ? { ...query, isError: true, isFetching: false, isLoading: false }
    : query
}
