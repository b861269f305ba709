import { type Address, beginCell, Cell, contractAddress } from '@ton/core'
import { JETTON_WALLET_CODE } from './jetton-wallet-code.ts'

const TRANSFER = 0x0f8a7ea5
const code = Cell.fromBase64(JETTON_WALLET_CODE)

/** Of the contract that holds one owner's jettons. */
export function describeJettonWallet(owner: Address, master: Address, balance = 0n) {
  const write = (amount: bigint) => ({
    code,
    data: beginCell()
      .storeCoins(amount)
      .storeAddress(owner)
      .storeAddress(master)
      .storeRef(code)
      .endCell(),
  })
  // The address is that of the empty wallet.
  return { address: contractAddress(0, write(0n)), ...write(balance) }
}

export function readJettonWallet(data: Cell) {
  const slice = data.beginParse()
  return { balance: slice.loadCoins(), owner: slice.loadAddress(), master: slice.loadAddress() }
}

/** The owner's order to the wallet; nothing for other messages. */
export function readJettonTransfer(body: Cell) {
  const slice = body.beginParse()
  if (slice.remainingBits < 32 || slice.loadUint(32) !== TRANSFER) return undefined
  slice.loadUintBig(64) // the number that the owner gave it
  const amount = slice.loadCoins()
  const destination = slice.loadAddress()
  slice.loadAddress()
  slice.loadMaybeRef()
  slice.loadCoins()
  const payload = slice.loadBit() ? slice.loadRef() : slice.asCell()
  return { amount, destination, payload }
}

export function writeJettonTransfer(amount: bigint, destination: Address, owner: Address): Cell {
  return beginCell()
    .storeUint(TRANSFER, 32)
    .storeUint(0, 64)
    .storeCoins(amount)
    .storeAddress(destination)
    .storeAddress(owner)
    .storeBit(false)
    .storeCoins(1n)
    .storeBit(false)
    .endCell()
}
