import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { readHex } from '#core/encoding/hex.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { AppTransaction } from '../sdk/app-transaction.ts'
import { JsonRpcError, WalletApiServerError } from '../server/rpc-errors.ts'
import type {
  WalletApiRequestHandler,
  WalletApiRequestHandlers,
} from '../server/wallet-api-server.ts'
import { askNode, nodeMethods } from './ask-node.ts'
import { type DappAccount, type DappSession, toHex } from './dapp-session.ts'

/** As JSON-RPC, EIP-1193 and EIP-3326 number them. */
const codes = {
  failed: -32603,
  refused: 4001,
  unauthorized: 4100,
  disconnected: 4901,
  unknownChain: 4902,
  /** Another question is still open. No standard has it, and yet pages know it. */
  busy: -32002,
}

const number = z.string().regex(/^0x[0-9a-f]{1,64}$/i, 'not a number in hexadecimal')
const amount = number.transform(hex => new BigNumber(hex))
const paymentSchema = z.object({
  from: z.string(),
  to: z.string(),
  value: amount.default(new BigNumber(0)),
  data: z.string().optional(),
  input: z.string().optional(),
  gas: amount.optional(),
  gasPrice: amount.optional(),
  maxFeePerGas: amount.optional(),
  maxPriorityFeePerGas: amount.optional(),
  nonce: number.transform(Number).optional(),
  chainId: z.union([number, z.number()]).transform(Number).optional(),
})

type EthereumTransaction = Extract<AppTransaction, { family: 'ethereum' }>

type Answer = (
  params: unknown[],
  wallet: Parameters<WalletApiRequestHandler>[2],
) => Promise<unknown> | unknown

/** The wallet's end of the provider that pages of EVM chains find in `window.ethereum`. */
export function createDappHandlers(session: DappSession): WalletApiRequestHandlers {
  const networks = session.manifest.dapp?.networks ?? []

  const pickAccount = async (currencyIds: string[], wallet: Parameters<Answer>[1]) => {
    const wish = { currencyIds, areCurrenciesFiltered: true }
    const picked = await settle(wallet['account.request']?.(wish))
    session.select(picked?.id)
  }
  const listAddresses = () => [session.getAccount()?.address ?? []].flat()
  const getNetwork = () => session.getAccount()?.network ?? networks[0]
  /** The page names the account that it means. */
  const requireAccount = (address: unknown): DappAccount => {
    const account = session.getAccount()
    if (account && String(address).toLowerCase() === account.address.toLowerCase()) return account
    throw new JsonRpcError('the page may not use this account', { code: codes.unauthorized })
  }
  const signMessage = (address: unknown, message: string, wallet: Parameters<Answer>[1]) => {
    const { id: accountId } = requireAccount(address)
    return settle(wallet['message.sign']?.({ accountId, message }))
  }
  const signTypedData: Answer = ([address, data], wallet) =>
    signMessage(address, typeof data === 'string' ? data : JSON.stringify(data), wallet)

  const answers: Record<string, Answer> = {
    eth_accounts: listAddresses,
    async eth_requestAccounts(_, wallet) {
      const currencyIds = networks.map(({ currency }) => currency)
      if (!session.getAccount()) await pickAccount(currencyIds, wallet)
      return listAddresses()
    },
    eth_chainId: () => toHex(getNetwork()?.chainID ?? 1),
    net_version: () => String(getNetwork()?.chainID ?? 1),
    async wallet_switchEthereumChain([params], wallet) {
      const { chainId } = z.object({ chainId: number }).parse(params)
      const network = networks.find(({ chainID }) => chainID === Number(chainId))
      if (!network) throw new JsonRpcError('unknown chain', { code: codes.unknownChain })
      if (getNetwork() === network && session.getAccount()) return null
      await pickAccount([network.currency], wallet)
      return null
    },
    eth_sendTransaction([params], wallet) {
      const { from, to, value, gas, nonce, chainId, ...payment } = paymentSchema.parse(params)
      const { data, input = data, ...fees } = payment
      const bytes = input ? readBytes(input) : undefined
      const transaction: EthereumTransaction = {
        ...fees,
        family: 'ethereum',
        amount: value,
        recipient: to,
        ...(gas && { gasLimit: gas }),
        ...(nonce !== undefined && { nonce }),
        ...(bytes && { data: bytes }),
      }
      const { id: accountId, network } = requireAccount(from)
      if (chainId !== undefined && chainId !== network.chainID) {
        // The same address on another chain may be nobody's.
        throw new JsonRpcError('the payment is meant for another chain', {
          code: codes.disconnected,
        })
      }
      return settle(wallet['transaction.signAndBroadcast']?.({ accountId, transaction }))
    },
    personal_sign: ([message, address], wallet) =>
      signMessage(address, readMessage(String(message)), wallet),
    eth_signTypedData_v3: signTypedData,
    eth_signTypedData_v4: signTypedData,
    ...Object.fromEntries(
      nodeMethods.map(method => [method, params => askNode(getNetwork(), method, params)]),
    ),
  }
  return Object.fromEntries(
    Object.entries(answers).map(([method, answer]) => [
      method,
      ({ params = [] }, _context, wallet) => answer([params].flat(), wallet),
    ]),
  )
}

/** Pages tell a refusal of the user by its code. */
async function settle<Result>(answer: Promise<Result> | Result | undefined): Promise<Result> {
  try {
    const result = await answer
    if (result === undefined) throw new Error('the wallet cannot ask this')
    return result
  } catch (error) {
    if (error instanceof WalletApiServerError && error.context.code === 'BUSY') {
      throw new JsonRpcError(error.message, { code: codes.busy })
    }
    // One that has a number already, or its own words.
    if (error instanceof WalletApiServerError || error instanceof JsonRpcError) throw error
    if (isErrorNamed(error, 'RequestCancelled', 'UserRefusedOnDevice')) {
      throw new JsonRpcError(error.message, { code: codes.refused })
    }
    // Its own words may be those of a library.
    appLogger.error('a page did not get what it asked for', undefined, error)
    throw new JsonRpcError('the wallet could not do this', { code: codes.failed })
  }
}

function readBytes(hex: string): Uint8Array {
  const bytes = readHex(hex.replace(/^0x/i, ''))
  if (!bytes) throw new JsonRpcError('no bytes in hexadecimal', { code: -32602 })
  return bytes
}

/** The user has to be able to read it. */
function readMessage(message: string): string {
  if (!/^0x([0-9a-f]{2})*$/i.test(message)) return message
  try {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(readBytes(message))
  } catch {
    throw new JsonRpcError('the message is no text', { code: -32602 })
  }
}
