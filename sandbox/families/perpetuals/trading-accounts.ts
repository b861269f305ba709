import { randomUUID } from 'node:crypto'
import { verifyTypedData } from 'ethers'
import { BigNumber } from '#core/amounts/big-number.ts'
import { failure } from '../../service.ts'
import { DOMAIN, domainType } from '../evm/typed-descriptors.ts'
import { type ChainDesk, findDesk } from '../exchange/chain-desks.ts'

/** Brings money to the exchange and back. */
export const perpsProvider = 'swapkit_hyperliquid'
const dollarId = 'arbitrum/erc20/usd_coin'
const DECIMALS = 6

/** Dollars in the smallest unit, by the owner's address. */
const balances = new Map<string, bigint>()

export const getBalance = (address: string) => balances.get(address.toLowerCase()) ?? 0n
const change = (address: string, amount: bigint) =>
  void balances.set(address.toLowerCase(), getBalance(address) + amount)

export const writeDollars = (amount: bigint) =>
  new BigNumber(String(amount)).shiftedBy(-DECIMALS).toFixed()
const readDollars = (text: string) =>
  BigInt(new BigNumber(text).shiftedBy(DECIMALS).integerValue(BigNumber.ROUND_DOWN).toFixed())

/** What is deposited stays at the exchange. */
export const openTradingDesk = (desk: ChainDesk): ChainDesk => ({ ...desk, payOut: change })

type Withdrawal = { owner: string; to: string; amount: bigint; payout: bigint; message: object }
const withdrawals = new Map<string, Withdrawal>()

const primaryType = 'HyperliquidTransaction:Withdraw'
const ownTypes = {
  [primaryType]: [
    { name: 'destination', type: 'string' },
    { name: 'amount', type: 'string' },
    { name: 'time', type: 'uint64' },
  ],
}
/** What the device must know to show a withdrawal. */
export const withdrawalPlace = {
  chainId: 42161,
  contract: `0x${'00'.repeat(20)}`,
  types: { [DOMAIN]: domainType, ...ownTypes },
}
const domain = {
  name: 'HyperliquidSignTransaction',
  version: '1',
  chainId: withdrawalPlace.chainId,
  verifyingContract: withdrawalPlace.contract,
}

/** What the owner of the trading account has to sign for it, as a part of the quote. */
export function offerWithdrawal(
  { sendAddress: owner = '', receiveAddress: to = '', amountFrom = '0' }: Record<string, string>,
  receiveAmount: string,
) {
  const swapId = randomUUID()
  const message = { destination: to, amount: amountFrom, time: Date.now() }
  const [amount, payout] = [readDollars(amountFrom), readDollars(receiveAmount)]
  withdrawals.set(swapId, { owner, to, amount, payout, message })
  const typedData = { domain, types: withdrawalPlace.types, primaryType, message }
  return {
    payoutNetworkFees: { value: writeDollars(amount - payout) },
    customFields: { swapId, hyperCoreAction: { typedData } },
  }
}

export async function withdraw(swapId = '', signature = '') {
  const withdrawal = withdrawals.get(swapId)
  if (!withdrawal) throw failure(404, 'no such withdrawal')
  const { owner, to, amount, payout, message } = withdrawal
  const signer = verifyTypedData(domain, ownTypes, message, signature)
  if (signer.toLowerCase() !== owner.toLowerCase()) throw failure(403, 'signed by somebody else')
  if (getBalance(owner) < amount) throw failure(400, 'the trading account does not hold that much')
  withdrawals.delete(swapId)
  change(owner, -amount)
  await findDesk(dollarId)?.payOut(to, payout)
  return { paidOut: writeDollars(payout) }
}
