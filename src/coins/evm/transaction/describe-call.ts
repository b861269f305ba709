import { getAddress, type Hex } from 'viem'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { answerInTime } from '#core/async/retry.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import { readSelector, readTokenCall, writeContractWord } from '#core/encoding/contract-call.ts'
import { toHexaString } from '#core/encoding/hex.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import { SWAP_SELECTOR_NAMES } from './swap-selectors.ts'

/** `party` may spend the amount, or gets it. Without both, only the device tells what happens. */
export type CallReview = {
  kind: 'approve' | 'transfer' | 'other'
  party?: string
  amount?: string
  /** What contracts of swaps and bridges call it. Others may use the name for something else. */
  method?: string
}

/** Who gets what stands in the data. Only for the token's name it waits, at most `patience` milliseconds. */
export async function describeCall(
  account: Account,
  { recipient, data }: { recipient: string; data: Uint8Array | string },
  patience = 5000,
): Promise<CallReview> {
  const call = readTokenCall(asTransfer(data, account.freshAddress))
  if (!call) {
    const method = SWAP_SELECTOR_NAMES[readSelector(data)]
    return { kind: 'other', ...(method && { method }) }
  }
  // Its figures stand there without the token's name then.
  const token = await answerInTime(findToken(account, call.token ?? recipient), patience)
  const [unit] = token?.units ?? []
  const sum = toBigNumber(call.amount)
  const amount = call.isUnlimited
    ? `Unlimited ${token?.ticker ?? ''}`.trim()
    : unit
      ? formatExactAmount(unit, sum)
      : sum.toFixed()
  return { kind: call.kind, party: getAddress(call.party as Hex), amount }
}

/**
 * `transferFrom`, all `safeTransferFrom` of collectibles, and `transferAndCall`: what they take from the owner
 * goes away as by a plain `transfer`. Some tokens let their owner call the first without an allowance.
 */
function asTransfer(data: Uint8Array | string, owner: string): string {
  const ownAddress = writeContractWord(owner).slice(24)
  const begin = `(23b872dd|42842e0e|b88d4fde|f242432a)[0-9a-f]{24}${ownAddress}|4000aea0`
  const text = typeof data === 'string' ? data : toHexaString(data)
  return text.replace(new RegExp(`^(0x)?(${begin})`, 'i'), 'a9059cbb')
}

async function findToken(account: Account, contract: string): Promise<TokenCurrency | undefined> {
  const own = listTokenAccounts(account).find(
    ({ token }) => token.contractAddress.toLowerCase() === contract.toLowerCase(),
  )
  if (own) return own.token
  return getCryptoAssetsStore().findTokenByAddressInCurrency(contract, account.currency.id)
}
