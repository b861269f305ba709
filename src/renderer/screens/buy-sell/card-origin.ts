/** The page from which the user came to the payment card's app, by what that page left in the router's state. */
export function findCardOrigin(
  state: { fromCardLanding?: unknown; fromPayTab?: unknown } | null,
): string | undefined {
  if (state?.fromCardLanding === true) return '/card-new-wallet'
  return state?.fromPayTab === true ? '/paytab' : undefined
}
