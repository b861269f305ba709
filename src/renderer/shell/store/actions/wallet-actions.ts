import { restorePart } from '#renderer/shell/persistence/keep-stored.ts'
import { storedWallet } from '#renderer/shell/persistence/stored-parts.ts'

/** Loads what installations of the wallet share. */
export const fetchWallet = () => restorePart(storedWallet)
