import type { Account } from '#core/model/account.ts'
import type { MessageToSign } from '#core/model/coin-module-descriptor.ts'
import { prepareMessageToSign } from '#core/transactions/message-to-sign.ts'
import { JsonRpcError } from '../server/rpc-errors.ts'

/** As EIP-1193 numbers it. */
const OTHER_CHAIN = 4901

/** What an app wants to have signed, whatever it asked by. */
export async function prepareAppMessage(account: Account, message: string): Promise<MessageToSign> {
  const prepared = await prepareMessageToSign(account, message)
  const ownChain = account.currency.ethereumLikeInfo?.chainId
  // As the app wrote it: what is not signed with the message is no part of what was prepared.
  const asked = prepared.standard === 'EIP712' ? JSON.parse(message) : undefined
  const chainId = Object(Object(asked).domain).chainId
  // The same address has money on other chains, which the user has not connected with the app.
  if (ownChain && chainId !== undefined && !isSameNumber(chainId, ownChain)) {
    throw new JsonRpcError('the message is meant for another chain', { code: OTHER_CHAIN })
  }
  return prepared
}

/** Pages write it as a number or as a text, in decimals or hexadecimal. */
function isSameNumber(value: unknown, expected: number): boolean {
  try {
    return BigInt(value as string | number) === BigInt(expected)
  } catch {
    return false
  }
}
