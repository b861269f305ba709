const KEY = 'acceptedTermsVersion'
const CURRENT = '2022-05-10'

/** An unreadable date counts as not accepted, so that the user is asked again. */
export function isAcceptedTermsVersionCurrent(): boolean {
  const accepted = localStorage.getItem(KEY)
  return accepted !== null && Date.parse(accepted) >= Date.parse(CURRENT)
}

/** Whoever has not accepted any yet does so with the onboarding. */
export function isOlderTermsVersionAccepted(): boolean {
  return localStorage.getItem(KEY) !== null && !isAcceptedTermsVersionCurrent()
}

export function acceptTermsVersion(): void {
  localStorage.setItem(KEY, CURRENT)
}
