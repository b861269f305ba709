import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { rawTransactionSchema } from '../sdk/app-transaction.ts'
import type { JsonRpcRequest } from '../types/json-rpc.ts'
import type { WalletApiAccount } from '../types/wallet-api-account.ts'
import { serializeWalletApiAccount } from './account-codec.ts'
import { notImplementedByWallet } from './rpc-errors.ts'

/** Most ids and patterns in one request. */
const LONGEST_LIST = 1000
/** Characters; the longest command of a device has 65,544 bytes. */
const LONGEST_COMMAND = 2 * 65_544

const ids = z.array(z.string()).max(LONGEST_LIST)
const oneAccount = { accountId: z.string() }
const ofToken = { ...oneAccount, tokenCurrency: z.string().optional() }
const options = z.object({ useApp: z.string().optional(), dependencies: ids.optional() }).optional()
export const bytes = z.string().transform((hex, context) => {
  const read = readHex(hex)
  if (!read) context.addIssue({ code: 'custom', message: 'no bytes in hexadecimal' })
  return read ?? z.NEVER
})
const exchangeType = z.enum(['SWAP', 'SELL', 'FUND']).transform(name => ExchangeType[name])

const accountWish = z
  .object({
    currencyIds: ids.optional(),
    showAccountFilter: z.boolean().optional(),
    drawerConfiguration: z.unknown().optional(),
    useCase: z.string().optional(),
    uiUseCase: z.string().optional(),
  })
  .default({})
  .transform(wish => ({ ...wish, areCurrenciesFiltered: (wish.currencyIds ?? []).length > 0 }))

const signedExchange = z
  .object({
    provider: z.string(),
    exchangeType,
    rawTransaction: rawTransactionSchema,
    hexSignature: bytes,
    hexBinaryPayload: bytes,
    fromAccountId: z.string(),
    feeStrategy: z.string(),
    tokenCurrency: z.string().optional(),
    toAccountId: z.string().optional(),
    swapId: z.string().optional(),
    rate: z.number().optional(),
  })
  .transform(({ rawTransaction, hexSignature, hexBinaryPayload, ...exchange }) => {
    const { toAccountId, swapId, rate, ...common } = exchange
    return {
      ...common,
      transaction: rawTransaction,
      signature: hexSignature,
      binaryPayload: hexBinaryPayload,
      ...(exchange.exchangeType === ExchangeType.SWAP && { toAccountId, swapId, rate }),
    }
  })

/** For analytics. */
const meta = z
  .object({
    isEmbedded: z.boolean().optional(),
    partner: z.string().optional(),
    swapEntryPoint: z.string().optional(),
  })
  .optional()

/**
 * The methods that the wallet answers, by id: what an app must send, and how the wallet's answer
 * travels. Not verified against real apps: the ids and forms of `account.receive`,
 * `transaction.sign`, `transaction.broadcast`, `message.sign`, `storage.*`, `exchange.start`,
 * `device.open` and, of `bitcoin.*`, all but `bitcoin.signPsbt`.
 */
const methods = {
  'account.request': method(accountWish, (account: WalletApiAccount) => ({
    rawAccount: serializeWalletApiAccount(account),
  })),
  'account.receive': method(z.object(ofToken), (address: string) => ({ address })),
  'account.getPublicKey': method(z.object(oneAccount), (publicKey: string) => ({ publicKey })),
  'currency.list': method(
    z.object({ currencyIds: ids.optional() }).default({}),
    (currencies: object[]) => ({ currencies }),
  ),
  'transaction.sign': method(
    z.object({ ...ofToken, transaction: rawTransactionSchema, options, meta }),
    (signedTransactionHex: string) => ({ signedTransactionHex }),
  ),
  'transaction.signAndBroadcast': method(
    z.object({ ...ofToken, transaction: rawTransactionSchema, options, meta }),
    (transactionHash: string) => ({ transactionHash }),
  ),
  'transaction.signRaw': method(
    z.object({
      ...oneAccount,
      transaction: z.string(),
      broadcast: z.boolean().optional(),
      options,
    }),
    (answer: { signedTransactionHex: string; transactionHash?: string }) => answer,
  ),
  /** Only what the wallet has just signed for the app. */
  'transaction.broadcast': method(
    z.object({ ...ofToken, signedTransactionHex: z.string() }),
    (transactionHash: string) => ({ transactionHash }),
  ),
  'message.sign': method(
    z.object({ ...oneAccount, message: z.string(), options }),
    (signature: string) => ({ signature }),
  ),
  'bitcoin.signPsbt': method(
    z.object({ ...oneAccount, psbt: z.string(), broadcast: z.boolean().optional() }),
    (answer: { psbtSigned: string; txHash?: string }) => answer,
  ),
  'bitcoin.getXpub': method(z.object(oneAccount), (xPub: string) => ({ xPub })),
  'bitcoin.getAddress': method(
    z.object({ ...oneAccount, derivationPath: z.string().optional() }),
    (address: string) => ({ address }),
  ),
  'bitcoin.getAddresses': method(
    z.object({ ...oneAccount, intentions: z.array(z.string()).optional() }),
    (addresses: object[]) => ({ addresses }),
  ),
  'bitcoin.getPublicKey': method(
    z.object({ ...oneAccount, derivationPath: z.string().optional() }),
    (publicKey: string) => ({ publicKey }),
  ),
  'exchange.start': method(
    z.object({ exchangeType, provider: z.string().optional() }),
    (transactionId: string) => ({ transactionId }),
  ),
  'exchange.complete': method(signedExchange, (transactionHash: string) => ({ transactionHash }), {
    checksHandlerFirst: true,
  }),
  'storage.get': method(
    z.object({ storeId: z.string().optional(), key: z.string() }),
    (value: string | undefined) => ({ value }),
  ),
  'storage.set': method(
    z.object({ storeId: z.string().optional(), key: z.string(), value: z.string() }),
    () => ({}),
  ),
  /** Lets the user choose a device. Without it no app has a transport. */
  'device.open': method(z.object({}).default({}), (transportId: string) => ({ transportId })),
  'device.exchange': method(
    z.object({ transportId: z.string(), apduHex: z.string().max(LONGEST_COMMAND) }),
    (responseHex: string) => ({ responseHex }),
  ),
  'device.close': method(z.object({ transportId: z.string() }), (transportId: string) => ({
    transportId,
  })),
}

type Methods = typeof methods
type MethodId = keyof Methods

export type MethodParams<Id extends MethodId> = z.output<Methods[Id]['params']>
type MethodValue<Id extends MethodId> = Parameters<Methods[Id]['toResult']>[0]

/** What the wallet does for each method. One that is missing is not there for the app. */
export type WalletApiWalletHandlers = {
  [Id in MethodId]?: (params: MethodParams<Id>) => Promise<MethodValue<Id>> | MethodValue<Id>
}

export const defaultRequestHandlers = Object.fromEntries(
  Object.entries(methods).map(([id, method]) => [id, toRequestHandler(id, method)]),
)

type Method<Params extends z.ZodType, Value> = {
  params: Params
  toResult(value: Value): object
  checksHandlerFirst?: boolean
}

function method<Params extends z.ZodType, Value>(
  params: Params,
  toResult: (value: Value) => object,
  options: Pick<Method<Params, Value>, 'checksHandlerFirst'> = {},
): Method<Params, Value> {
  return { params, toResult, ...options }
}

// biome-ignore lint/suspicious/noExplicitAny: one loop serves methods with different values
function toRequestHandler(id: string, method: Method<z.ZodType, any>) {
  return async (request: JsonRpcRequest, _context: unknown, handlers: WalletApiWalletHandlers) => {
    const handler = handlers[id as MethodId] as ((params: unknown) => unknown) | undefined
    if (method.checksHandlerFirst && !handler) throw notImplementedByWallet(id)
    const params = method.params.parse(request.params)
    if (!handler) throw notImplementedByWallet(id)
    return method.toResult(await handler(params))
  }
}
