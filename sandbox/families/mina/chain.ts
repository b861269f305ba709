import { createAccountChain } from '../../account-chain.ts'
import { client } from './keys.ts'

export type Entry = {
  kind: 'payment' | 'delegation'
  from: string
  to: string
  amount: bigint
  fee: bigint
  /** Taken out of the amount when it opens the recipient's account. */
  creationFee: bigint
  nonce: number
  memo: string
}

export const CREATION_FEE = 10n ** 9n
export const LEAST_FEE = 10n ** 6n

type Command = { fee: string; nonce: string; memo: string | null }
type Submitted = {
  signature: string
  payment: (Command & { from: string; to: string; amount: string; token: string }) | null
  stake_delegation: (Command & { delegator: string; new_delegate: string }) | null
}

/** The chain's library reads each transaction, and checks its signature. */
export function createMinaChain(bank: string) {
  const chain = createAccountChain<Entry>({ [bank]: 10n ** 18n })

  function accept(hash: string, entry: Entry): void {
    const { from: sender, to: recipient, amount, fee, creationFee } = entry
    chain.accept({
      hash,
      transaction: entry,
      sender,
      recipient,
      fee: fee + creationFee,
      amount: amount - creationFee,
    })
  }

  const getCreationFee = (address: string) => (chain.getCurrentAccount(address) ? 0n : CREATION_FEE)

  function read(text: string): { hash: string; entry: Entry } {
    client.signedRosettaTransactionToSignedCommand(text)
    const { signature: hex, payment, stake_delegation: stake }: Submitted = JSON.parse(text)
    const bytes = Buffer.from(hex, 'hex')
    const readNumber = (start: number) =>
      BigInt(
        `0x${bytes
          .subarray(start, start + 32)
          .reverse()
          .toString('hex')}`,
      ).toString()
    const signature = { field: readNumber(0), scalar: readNumber(32) }
    const { fee = '', nonce = '', memo } = payment ?? stake ?? {}
    const from = payment?.from ?? stake?.delegator ?? ''
    const to = payment?.to ?? stake?.new_delegate ?? ''
    const data = { from, to, fee, nonce, memo: memo ?? '' }
    const signed = { signature, publicKey: from }
    const sent = payment && { ...signed, data: { ...data, amount: payment.amount } }
    const isValid = sent
      ? client.verifyPayment(sent)
      : client.verifyStakeDelegation({ ...signed, data })
    if (!isValid) throw new Error('Invalid signature')
    return {
      hash: sent ? client.hashPayment(sent) : client.hashStakeDelegation({ ...signed, data }),
      entry: {
        ...data,
        kind: payment ? 'payment' : 'delegation',
        amount: BigInt(payment?.amount ?? 0),
        fee: BigInt(fee),
        creationFee: payment ? getCreationFee(to) : 0n,
        nonce: Number(nonce),
      },
    }
  }

  return {
    ...chain,
    getCreationFee,

    submit(text: string): string {
      const { hash, entry } = read(text)
      const { from, amount, fee, creationFee, nonce } = entry
      const { balance = 0n, sequence = 0 } = chain.getCurrentAccount(from) ?? {}
      if (nonce !== sequence - 1) throw new Error('Invalid nonce')
      if (fee < LEAST_FEE) throw new Error('Insufficient fee')
      if (amount + fee > balance) throw new Error('Insufficient balance')
      if (amount < creationFee) throw new Error('Amount insufficient to create account')
      accept(hash, entry)
      return hash
    },

    pay(to: string, amount: bigint): void {
      const nonce = (chain.getCurrentAccount(bank)?.sequence ?? 1) - 1
      const rest = { fee: LEAST_FEE, creationFee: getCreationFee(to), nonce, memo: '' }
      accept(`5Ju${to.slice(-20)}${nonce}`, { kind: 'payment', from: bank, to, amount, ...rest })
    },

    /** Everybody starts with themselves. */
    getDelegate(address: string): string {
      const own = chain.listEntries(address).map(({ transaction }) => transaction)
      return own.find(({ kind, from }) => kind === 'delegation' && from === address)?.to ?? address
    },
  }
}

export type MinaChain = ReturnType<typeof createMinaChain>
