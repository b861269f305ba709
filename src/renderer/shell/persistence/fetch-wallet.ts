import { restorePart } from './keep-stored.ts'
import { storedWallet } from './stored-parts.ts'

/** Loads what installations of the wallet share. */
export const fetchWallet = () => restorePart(storedWallet)
