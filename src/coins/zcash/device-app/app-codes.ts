/**
 * The commands of the Zcash app beyond those that it shares with the older Bitcoin apps. UNVERIFIED ON
 * A REAL DEVICE: what is marked as a placeholder was chosen for the sandbox's app.
 */
export const ZcashInstruction = {
  /** P1 0x80 asks for the rest. Answer: the viewing key as text; its end is a placeholder. */
  GET_FULL_VIEWING_KEY: 0x50,
  GET_SHIELDED_ADDRESS: 0x51,
  PCZT_TRANSPARENT_INPUT: 0x53,
  PCZT_TRANSPARENT_OUTPUT: 0x54,
  SIGN_PCZT_TRANSPARENT: 0x55,
  /** A placeholder. */
  PCZT_ORCHARD_ACTION: 0x56,
  SIGN_PCZT_ORCHARD: 0x57,
  PCZT_IRONWOOD_ACTION: 0x58,
  SIGN_PCZT_IRONWOOD: 0x59,
  GET_APP_CONFIG: 0xc4,
} as const

/** P1 of what comes in several parts. Placeholders for the parts of a PCZT. */
export const PartMark = { FIRST: 0x00, NEXT: 0x80 } as const
/** P2 of the last part of a PCZT's bundle or list. A placeholder. */
export const LAST_PART = 0x01
