// Codes of the Solana app that are written down nowhere: chosen freely, never tried with a real
// device. What depends on them is refused there until someone checks them.

/** In P2: where in a longer text an APDU stands. */
export const partFlags = { extend: 0x01, more: 0x02 } as const

/** The status word for what the app could only sign without showing it, while the user forbids that. */
export const BLIND_SIGNING_OFF = '6808'
