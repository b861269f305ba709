import { decode, hashes, type Payment, Wallet } from 'xrpl'
import { type ChainBlock, type ChainEntry, createAccountChain } from '../../account-chain.ts'
import { FEE, isTaken, judge, type Result } from './rules.ts'

type LedgerPayment = { payment: Payment; result: Result }
export type Ledger = ChainBlock<LedgerPayment>
export type LedgerEntry = ChainEntry<LedgerPayment>

const faucet = Wallet.fromEntropy(Buffer.alloc(16, 'faucet'))

/** Payments between accounts, in drops. */
export function createXrpLedger() {
  const chain = createAccountChain<LedgerPayment>({ [faucet.address]: 10n ** 17n })
  const addressesWithTags = new Set<string>()
  let kept: string[] = []

  const submit = (blob: string): { hash: string; result: Result } => {
    const payment = decode(blob) as unknown as Payment
    const { Account, Destination, Amount, Fee = '0' } = payment
    const hash = hashes.hashSignedTx(blob)
    const result = judge({
      blob,
      payment,
      sender: chain.getCurrentAccount(Account),
      recipient: chain.getCurrentAccount(Destination),
      needsTag: addressesWithTags.has(Destination),
      ledgerIndex: chain.openHeight(),
    })
    if (result === 'terPRE_SEQ') kept.push(blob)
    if (isTaken(result)) {
      chain.accept({
        hash,
        transaction: { payment, result },
        sender: Account,
        fee: BigInt(Fee),
        recipient: Destination,
        amount: result === 'tesSUCCESS' ? BigInt(String(Amount)) : 0n,
      })
      submitKept()
    }
    return { hash, result }
  }

  /** The payment before them may have come by now. */
  const submitKept = () => {
    const blobs = kept
    kept = []
    for (const blob of blobs) submit(blob)
  }

  return {
    ...chain,
    submit,
    needsTag: (address: string) => addressesWithTags.has(address),
    requireTag: (address: string) => void addressesWithTags.add(address),

    /** From somebody else. */
    pay(address: string, amount: bigint): void {
      const Sequence = chain.getCurrentAccount(faucet.address)?.sequence
      const payment = { TransactionType: 'Payment', Account: faucet.address, Sequence } as const
      const rest = { Destination: address, Amount: String(amount), Fee: String(FEE) }
      submit(faucet.sign({ ...payment, ...rest }).tx_blob)
    },
  }
}

export type XrpLedger = ReturnType<typeof createXrpLedger>
