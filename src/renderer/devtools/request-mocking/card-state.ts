type MockState = {
  accountVerified?: boolean
  hasCard?: boolean
  walletFunded?: boolean
}
let state: MockState = {}

/** Answers about the card that a developer has set. They hold for a real session too. */
export const getMockState = (): MockState => state

export function setMockStateValue(key: keyof MockState, value: boolean | undefined): void {
  const { [key]: _before, ...others } = state
  state = value === undefined ? others : { ...others, [key]: value }
}

export function resetMockState(): void {
  state = {}
}
