const RECEIVE_STAKING_KEY_PREFIX = 'receive_staking_'

/** "true" stands for a user who has seen enough of the suggestion for this currency. */
export function isStakingSuggestionHidden(currencyId: string): boolean {
  return localStorage.getItem(RECEIVE_STAKING_KEY_PREFIX + currencyId) === 'true'
}

export function setStakingSuggestionHidden(currencyId: string, isHidden: boolean): void {
  localStorage.setItem(RECEIVE_STAKING_KEY_PREFIX + currencyId, String(isHidden))
}
