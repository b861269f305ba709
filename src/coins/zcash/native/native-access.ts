import { toError } from '#core/errors/typed-error.ts'
import type { ZcashEndpoint } from '../config.ts'
import { ZcashLibraryMissing } from '../errors.ts'
import type { ZcashNetwork } from '../model/network.ts'
import type { ParsedPczt } from './pczt.ts'

/** The closed library for the private side, as the main process lends it to the page. */
export type ZcashNative = {
  buildIronwoodTransaction(request: BuildRequest): Promise<BuiltPczt>
  /** Gives the signed transaction in hexadecimal. */
  finalizeTransaction(request: FinalizeRequest): Promise<string>
  /** Gives the transaction's id. */
  broadcastTransaction(grpcUrl: string, transactionHex: string): Promise<string>
  transactionDetails(
    request: ZcashEndpoint & { transactions: DetailsQuestion[] },
  ): Promise<TransactionDetails[]>
  deriveShieldedAddress(ufvk: string, network: ZcashNetwork): Promise<string>
  findBlockHeightAtDate(endpoint: ZcashEndpoint, date: string): Promise<number>
  /** Gives the function that stops it. */
  startSync(request: SyncRequest, observer: SyncObserver): () => void
}

export type TransparentInput = {
  txid: string
  vout: number
  scriptPubKey: string
  valueZat: number
  pubkey: string
  derivationScope: number
  addressIndex: number
}

export type SpentNote = {
  nullifier: string
  rho: string
  rseed: string
  cmx: string
  position: number
  recipient: string
  amount: string
}

export type BuildRequest = ZcashEndpoint & {
  transparentInputs: TransparentInput[]
  notes?: SpentNote[]
  ufvk?: string
  accountIndex?: number
  recipient: string
  amountZat: string
  feeZat?: string
  memo?: string
  changeAddress?: string
}

export type BuiltPczt = { pcztHex: string; pcztTransaction: ParsedPczt; feeZat: number }

export type FinalizeRequest = {
  pcztHex: string
  transparentSignatures: string[]
  orchardSignatures: string[]
  ironwoodSignatures: string[]
}

export type DetailsQuestion = {
  txid: string
  blockHeight: number
  sources: { txid: string; index: number; value: number }[]
}

export type TransactionDetails = {
  txid: string
  fee: string
  payees: { address: string; amount: string; memo?: string }[]
}

export type SyncRequest = ZcashEndpoint & {
  ufvk: string
  startHeight: number
  knownNullifiers?: string[]
}

export type SyncResult = {
  processedBlocks: number
  remainingBlocks: number
  lastProcessedBlock?: number
  transactions: SyncedTransaction[]
  spentKnownNullifiers?: string[]
}

export type SyncedTransaction = {
  id: string
  hex: string
  blockHeight: number
  blockHash: string
  timestamp: number
  fee: string
  transparentOut?: string
  hasTransparentInputs?: boolean
  decryptedData?: {
    orchard_outputs: SyncedOutput[]
    sapling_outputs: SyncedOutput[]
    ironwood_outputs?: SyncedOutput[]
  }
}

export type SyncedOutput = {
  amount: string
  memo: string
  transfer_type: string
  nullifier?: string
  rho?: string
  rseed?: string
  cmx?: string
  position?: number
  recipient?: string
  is_spent?: boolean
}

export type SyncObserver = {
  next(result: SyncResult): void
  error(error: Error): void
  complete(): void
}

let findNative: () => ZcashNative | undefined = () => undefined

/** The page calls this, since only it reaches the main process. */
export function provideZcashNative(find: typeof findNative): void {
  findNative = find
}

export function getZcashNative(): ZcashNative {
  const native = findNative()
  if (!native) throw new ZcashLibraryMissing()
  return native
}

/** Names the failure that the user can do something about. */
export function explainNativeError(thrown: unknown): Error {
  const error = toError(thrown)
  const isMissing = /No Zcash library/.test(error.message)
  return isMissing ? new ZcashLibraryMissing(undefined, {}, { cause: error }) : error
}

/** One call of the library. */
export async function askNative<Result>(
  call: (native: ZcashNative) => Promise<Result>,
): Promise<Result> {
  try {
    return await call(getZcashNative())
  } catch (error) {
    throw explainNativeError(error)
  }
}
