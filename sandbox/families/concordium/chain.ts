import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { createAccountChain } from '../../account-chain.ts'
import { failure } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import { accountOf, type Payment, readPayment } from './read-transaction.ts'

/** What one unit of work costs, in the smallest unit of the coin. */
export const ENERGY_PRICE = 4

type Token = {
  decimals: number
  /** Only these may have it, by the part that all addresses of an account share. */
  allowed: Set<string>
}

type Entry = Payment & { isRefused: boolean }

/** A chain that knows each account by its first address, and checks what it takes. */
export function createConcordiumChain(
  opening: Record<string, bigint>,
  tokens: Record<string, Token>,
) {
  const chain = createAccountChain<Entry | undefined>(opening)
  const accounts = new Map(Object.keys(opening).map(address => [accountOf(address), address]))
  const keys = new Map<string, { address: string; isSimple: boolean }[]>()

  const find = (address: string) => accounts.get(accountOf(address))
  const own = (address: string, key: string, isSimple = true) => {
    accounts.set(accountOf(address), address)
    keys.set(key, [...(keys.get(key) ?? []), { address, isSimple }])
  }

  const [bank = ''] = Object.keys(opening)
  function enter(transaction: Entry | undefined, amount: bigint, recipient: string): void {
    const hash = hashOf(`${recipient} ${chain.openHeight()}`)
    chain.accept({ hash, transaction, sender: bank, fee: 0n, recipient, amount })
    chain.close()
  }

  /** As far as blocks tell, or with what still waits for one. */
  function getTokenBalance(address: string, tokenId: string, withWaiting = false): number {
    const blocks = Array.from({ length: chain.openHeight() - 1 }, (_, index) =>
      chain.getBlock(index + 1),
    )
    const entries = blocks.flatMap(block => block?.entries ?? [])
    return [...entries, ...(withWaiting ? chain.listWaiting() : [])].reduce(
      (balance, { transaction }) => {
        if (!transaction || transaction.tokenId !== tokenId || transaction.isRefused) return balance
        const { sender, recipient, amount } = transaction
        const received = find(recipient) === address ? amount : 0
        return balance + received - (find(sender) === address ? amount : 0)
      },
      0,
    )
  }

  function mayReceive({ tokenId, sender, recipient, amount }: Payment): boolean {
    if (!find(recipient)) return false
    if (!tokenId) return true
    const [from = '', to = ''] = [find(sender), find(recipient)]
    const allowed = tokens[tokenId]?.allowed
    return !!allowed?.has(from) && allowed.has(to) && getTokenBalance(from, tokenId, true) >= amount
  }

  return {
    ...chain,
    tokens,
    find,
    own,
    getTokenBalance,

    /** From whoever has the most, in a block of its own. */
    receive(recipient: string, amount: bigint, tokenId?: string): void {
      const payment = { sender: bank, recipient, amount: Number(amount), isRefused: false }
      const header = { nonce: 0, energy: 0, expiry: 0, kind: tokenId ? 27 : 3 }
      enter(
        { ...header, ...payment, ...(tokenId && { tokenId }) },
        tokenId ? 0n : amount,
        recipient,
      )
    },
    /** The chain pays those who stake. */
    reward: (recipient: string, amount: bigint): void => enter(undefined, amount, recipient),
    listOwned: (key: string) => keys.get(key) ?? [],
    hasOpened: (address: string) => accounts.has(accountOf(address)),

    /** One signature of the first key, then what it has signed. */
    submit(bytes: Uint8Array): string {
      const hash = bytesToHex(sha256(bytes))
      if (chain.hasTransaction(hash)) throw failure(400, 'Duplicate transaction')
      const [head, signature, signed] = [bytes.slice(0, 7), bytes.slice(7, 71), bytes.slice(71)]
      if (bytesToHex(head) !== '00010001000040') throw failure(400, 'Malformed transaction')
      const payment = readPayment(signed)
      const sender = find(payment.sender)
      const account = sender && chain.getCurrentAccount(sender)
      if (!account) throw failure(400, 'Unknown sender')
      const key = [...keys].find(([, owned]) =>
        owned.some(({ address }) => address === sender),
      )?.[0]
      if (!key || !ed25519.verify(signature, sha256(signed), hexToBytes(key))) {
        throw failure(400, 'Incorrect signature')
      }
      if (payment.nonce !== account.sequence) throw failure(400, 'Sequence number is not the next')
      if (payment.expiry * 1000 < Date.now()) throw failure(400, 'Transaction expired')
      const energy = 100 + signed.length + (payment.tokenId ? 400 : 300)
      if (payment.energy < energy) throw failure(400, 'Insufficient energy')
      const fee = BigInt(energy * ENERGY_PRICE)
      const amount = payment.tokenId ? 0n : BigInt(payment.amount)
      if (account.balance < fee) throw failure(400, 'Insufficient funds')
      const isRefused = account.balance < amount + fee || !mayReceive(payment)
      chain.accept({
        hash,
        transaction: { ...payment, isRefused },
        sender,
        fee,
        recipient: find(payment.recipient) ?? '',
        amount: isRefused ? 0n : amount,
      })
      return hash
    },
  }
}
export type ConcordiumChain = ReturnType<typeof createConcordiumChain>
