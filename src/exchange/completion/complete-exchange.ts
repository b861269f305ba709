import { catchError, defer, from, type Observable, of, switchMap } from 'rxjs'
import { getAccountUnit, getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge, getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import { isTokenCurrency } from '#core/currencies/currency.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { type ExchangeService, getExchangeProvider } from '../swap-service/providers.ts'
import type { ExchangeParams } from '../types/exchange.ts'
import { ExchangeType } from '../types/exchange-type.ts'
import { requireAccepted } from './accepted-token.ts'
import { getCurrencyExchangeConfig, isKnownAsToken } from './currency-exchange-config.ts'
import { createExchangeApp, type ExchangeApp } from './exchange-app.ts'
import { type CompleteExchangeStep, toCompleteExchangeError } from './exchange-errors.ts'
import { provideHederaTrustedDescriptor } from './hedera-descriptor.ts'

export type CompleteExchangeInput = ExchangeParams & {
  deviceId: string
  deviceName?: string | undefined
  deviceModelId: DeviceModelId
  transaction: TransactionCommon
  /** The provider's offer and its signature. */
  binaryPayload: Uint8Array
  signature: Uint8Array
  /** Of a swap. */
  rateType?: 'fixed' | 'float'
}

export type CompleteExchangeEvent =
  /** The device asks the user. */
  | { type: 'complete-exchange-requested'; estimatedFees: BigNumber }
  /** The payment for the device to sign, which stays in the app "Exchange" for it. */
  | { type: 'complete-exchange-result'; completeExchangeResult: TransactionCommon }
  | { type: 'complete-exchange-error'; error: Error }

const services: Record<ExchangeType, ExchangeService> = { 0: 'swap', 1: 'sell', 2: 'fund' }

/**
 * Has the device check a provider's offer and the user approve it. The device's Exchange app must have
 * begun the exchange. Never fails: a failure is the last event. Unsubscribing lets the device go.
 */
export function completeExchange(input: CompleteExchangeInput): Observable<CompleteExchangeEvent> {
  const { deviceId, deviceName: matchDeviceByName } = input
  return defer(() => prepare(input)).pipe(
    switchMap(offer =>
      withDevice(deviceId, { matchDeviceByName })(transport => from(runOnDevice(transport, offer))),
    ),
    catchError(thrown => {
      const error = toError(thrown)
      log('SWAP-CompleteExchange', error.message, { name: error.name })
      return of({ type: 'complete-exchange-error' as const, error })
    }),
  )
}

type Offer = Awaited<ReturnType<typeof prepare>>

/** All that the device must be told, so that it does not wait for the network. */
async function prepare(input: CompleteExchangeInput) {
  const { exchange, exchangeType, provider } = input
  const { fromAccount, fromParentAccount, fromCurrency, toAccount, toParentAccount } = exchange
  const payer = getMainAccount(fromAccount, fromParentAccount)
  const receiver = toAccount && getMainAccount(toAccount, toParentAccount)
  const { toCurrency } = exchange
  if (exchangeType === ExchangeType.SWAP && !(receiver && toCurrency)) {
    throw new Error('To account required for swap')
  }
  const [payment, providerConfig, paid, received] = await Promise.all([
    preparePayment(payer, input),
    getExchangeProvider(services[exchangeType], provider),
    getCurrencyExchangeConfig(fromCurrency),
    exchangeType === ExchangeType.SWAP && toCurrency
      ? getCurrencyExchangeConfig(toCurrency)
      : undefined,
    refuseSanctioned(payer, input.transaction.recipient),
    receiver && refuseSanctioned(receiver),
    receiver && toCurrency && isTokenCurrency(toCurrency) && requireAccepted(receiver, toCurrency),
  ])
  return { ...input, ...payment, providerConfig, payer, paid, receiver, received }
}

async function preparePayment(payer: Account, { exchange, transaction }: CompleteExchangeInput) {
  const bridge = await getAccountBridge(payer)
  const prepared = await bridge.prepareTransaction(payer, transaction)
  const { errors, estimatedFees } = await bridge.getTransactionStatus(payer, prepared)
  const [error] = Object.values(errors)
  if (error) throw describeBalance(error, exchange.fromAccount)
  return { transaction: prepared, estimatedFees }
}

/** For the report of the failed swap. */
function describeBalance(error: Error, account: AccountLike): Error {
  if (!isErrorNamed(error, 'NotEnoughBalance') || 'balance' in error) return error
  const write = (amount: BigNumber) =>
    formatCurrencyUnit(getAccountUnit(account), amount, {
      disableRounding: true,
      useGrouping: false,
    })
  return Object.assign(error, {
    balance: write(account.balance),
    spendableBalance: write(account.spendableBalance),
    pendingOperationsCount: String(account.pendingOperations.length),
  })
}

async function refuseSanctioned({ currency, freshAddress }: Account, ...others: string[]) {
  const addresses = [freshAddress, ...others]
  const areListed = await Promise.all(
    addresses.map(address => isAddressSanctioned(currency, address)),
  )
  const listed = addresses.filter((_, index) => areListed[index])
  if (listed.length > 0) throw new AddressesSanctionedError(undefined, { addresses: listed })
}

async function* runOnDevice(
  transport: DeviceTransport,
  offer: Offer,
): AsyncGenerator<CompleteExchangeEvent> {
  const { providerConfig, payer, paid, receiver, received, estimatedFees, transaction } = offer
  const app = createExchangeApp(transport, offer.exchangeType)
  await atStep('SET_PROVIDER', () => app.setProvider(providerConfig))
  await atStep('CHECK_PROVIDER', () => app.checkProvider(providerConfig.signature))
  const fees = toDeviceFees(estimatedFees, payer)
  await atStep('PROCESS_TRANSACTION', () => app.takeOffer(offer.binaryPayload, fees))
  await atStep('CHECK_TRANSACTION_SIGNATURE', () => app.checkSignature(offer.signature))
  if (receiver && received) {
    const address = await describeAddress(app, receiver, offer.deviceModelId)
    await atStep('CHECK_PAYOUT_ADDRESS', () => app.checkReceiver(received, address))
  }
  const refundAddress = received && (await describeAddress(app, payer, offer.deviceModelId))
  yield { type: 'complete-exchange-requested', estimatedFees }
  const step = received ? 'CHECK_REFUND_ADDRESS' : 'CHECK_PAYMENT'
  await atStep(step, () => app.approve(paid, refundAddress))
  await atStep('SIGN_COIN_TRANSACTION', () => app.startSigning())
  yield { type: 'complete-exchange-result', completeExchangeResult: transaction }
}

async function atStep(step: CompleteExchangeStep, job: () => Promise<unknown>): Promise<void> {
  try {
    await job()
  } catch (error) {
    throw toCompleteExchangeError(step, error)
  }
}

/** By which the device finds the account's address on its own. */
async function describeAddress(
  exchange: ExchangeApp,
  account: Account,
  deviceModelId: DeviceModelId,
): Promise<Uint8Array> {
  if (getFamilyOfAccount(account) === 'hedera') {
    await provideHederaTrustedDescriptor({ exchange, hederaAccount: account, deviceModelId })
  }
  return (await getAccountBridge(account)).getSerializedAddressParameters(account)
}

/** As a token, the coin of these networks has twelve decimals less. */
function toDeviceFees(fees: BigNumber, { currency }: Account): bigint {
  const shown = isKnownAsToken(currency) ? fees.shiftedBy(-12) : fees
  return BigInt(shown.integerValue(BigNumber.ROUND_UP).toFixed())
}
