// A made-up user and card, for the sandbox and the developer tools.

export const makeSampleUser = (isVerified = true) => ({
  id: '00000000-0000-4000-8000-000000000000',
  verificationState: isVerified ? 'VERIFIED' : 'PENDING',
})

export const makeSampleCard = (cardAddedToDigitalWallet?: boolean) => ({
  id: 'card-mock',
  holderName: 'Mock Holder',
  expiryDate: '2030/01',
  panLast4: '4242',
  status: 'ACTIVE',
  type: 'VIRTUAL',
  orderedAt: '2026-01-01T00:00:00.000Z',
  ...(cardAddedToDigitalWallet !== undefined && { cardAddedToDigitalWallet }),
})

export const sampleCashback = {
  amount: '0.00294697',
  currency: 'BTC',
  network: 'bitcoin',
  ratePercent: '1',
}

export const SAMPLE_CARD_NUMBER = '4000 1234 5678 4242'

/** Shows what nobody else may see. */
export const sampleCardPicture = `<svg xmlns="http://www.w3.org/2000/svg" width="343" height="193" font-family="monospace">
  <rect width="343" height="193" rx="12" fill="#1d1d1f"/>
  <text x="24" y="36" fill="#8a8a8e" font-size="11">MOCK CARD</text>
  <text x="24" y="104" fill="#ffffff" font-size="21">${SAMPLE_CARD_NUMBER}</text>
  <text x="24" y="140" fill="#8a8a8e" font-size="13">EXP 01/30</text>
  <text x="144" y="140" fill="#8a8a8e" font-size="13">CVV 123</text>
  <text x="24" y="168" fill="#8a8a8e" font-size="13">MOCK HOLDER</text>
</svg>`
