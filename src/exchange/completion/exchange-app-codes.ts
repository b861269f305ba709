/**
 * How the wallet speaks with the Exchange app. Unverified: these codes, which only the sandbox's device
 * answers.
 */
export const EXCHANGE_CLASS = 0xec

/** P1 is the type of the exchange. Several fields stand each after its length of two bytes. */
export const exchangeInstructions = {
  /** Forgets the last exchange. Reply: the id that the provider signs for (32 bytes). */
  start: 0x01,
  /** Data: name, curve and public key of the provider. */
  setProvider: 0x02,
  /** Data: the maker's signature of what `setProvider` brought. */
  checkProvider: 0x03,
  /** Data: the offer and the most that the network may take, as a number. */
  takeOffer: 0x04,
  /** Data: the provider's signature of the offer. */
  checkSignature: 0x05,
  /**
   * Data: the received currency, the maker's signature of it, and the path of the receiving address.
   * Only of a swap.
   */
  checkReceiver: 0x06,
  /**
   * Data: the same for the currency and the address that pay; only a swap has a path. Shows the
   * exchange, and replies once the user has approved it.
   */
  approve: 0x07,
  /** From here on, the app answers as the app of the currency that pays. */
  startSigning: 0x08,
  /** Reply: a number (4 bytes) that the next trusted descriptor must hold. */
  getChallenge: 0x09,
  setTrustedDescriptor: 0x0a,
}

/** P2 of a request that comes in parts. */
export const LATER_PART = 0x01
export const MORE_FOLLOWS = 0x80

export const exchangeStatuses = {
  invalidProvider: 0x6e10,
  invalidOffer: 0x6e11,
  wrongTransactionId: 0x6e12,
  signVerificationFail: 0x6e13,
  invalidCurrency: 0x6e14,
  invalidAddress: 0x6e15,
  wrongOrder: 0x6e16,
  wrongPayment: 0x6e17,
}

const texts: Record<keyof typeof exchangeStatuses, string> = {
  invalidProvider: 'The device does not know the provider.',
  invalidOffer: 'The device cannot read the offer.',
  wrongTransactionId: 'The offer belongs to another exchange.',
  signVerificationFail: 'The signature of the offer is not the one of the provider.',
  invalidCurrency: 'The offer names another currency.',
  invalidAddress: 'The offer names an address that is not yours.',
  wrongOrder: 'The device expected another step.',
  wrongPayment: 'The payment is not the one that you approved.',
}

export function findExchangeStatus(status: number): { errorName: string; errorMessage: string } {
  const names = Object.keys(texts) as (keyof typeof texts)[]
  const errorName = names.find(name => exchangeStatuses[name] === status)
  if (errorName) return { errorName, errorMessage: texts[errorName] }
  const hex = status.toString(16).padStart(4, '0')
  const errorMessage = `The device refused the exchange (0x${hex}). Begin it again.`
  return { errorName: 'unknownStatus', errorMessage }
}
