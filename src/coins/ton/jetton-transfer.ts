import { type Address, beginCell, type Cell, comment } from '@ton/core'

/** Of the messages that jetton contracts send each other, by TEP-74. */
export const JettonOpCode = { Transfer: 0x0f8a7ea5 }

/** Pays for the notice to the recipient. */
const FORWARDED_COINS = 1n

type JettonTransfer = { amount: bigint; recipient: Address; owner: Address; text: string }

/** Asks the owner's jetton wallet to send; what the coins with it do not pay for comes back. */
export function writeJettonTransfer({ amount, recipient, owner, text }: JettonTransfer): Cell {
  return beginCell()
    .storeUint(JettonOpCode.Transfer, 32)
    .storeUint(0, 64) // query id
    .storeCoins(amount)
    .storeAddress(recipient)
    .storeAddress(owner)
    .storeBit(false) // custom payload
    .storeCoins(FORWARDED_COINS)
    .storeMaybeRef(text ? comment(text) : null)
    .endCell()
}
