import { restorePart } from '../../persistence/keep-stored.ts'
import { storedWallet } from '../../persistence/stored-parts.ts'

/** Loads what installations of the wallet share. */
export const fetchWallet = () => restorePart(storedWallet)
