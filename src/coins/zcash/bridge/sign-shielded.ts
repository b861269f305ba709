import { bytesToHex } from '@noble/hashes/utils.js'
import type { ZcashNote, ZcashTransparentInput } from '#bridge-scripts/zcash-messages.ts'
import { getBitcoinWalletAccount } from '#coins/bitcoin/account.ts'
import { cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'
import { indexAddresses } from '#coins/bitcoin/engine/xpub-engine.ts'
import { toInputKey } from '#coins/bitcoin/operation-extra.ts'
import type { BitcoinOutput } from '#coins/bitcoin/transaction-ends.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { ZcashAccount } from '../account.ts'
import { getIndexer } from '../config.ts'
import {
  ZcashPreparedBuildMismatch,
  ZcashShieldedKeyMissing,
  ZcashUtxoNotInAccount,
} from '../errors.ts'
import { getSpendableNotes } from '../fees/notes.ts'
import { getReservedNullifiers } from '../fees/reservations.ts'
import { askNative } from '../native/native-access.ts'
import { listOutputs } from '../private-info.ts'
import { readExpiryHeight } from '../transaction/expiry-height.ts'
import type { ZcashTransaction } from '../transaction.ts'
import { isTransparentSpend } from '../transfer-type.ts'
import { requirePreparedInputs } from './build-prepared-transaction.ts'
import type { OnDevice } from './sign-operation.ts'

/** The library builds and finishes the transaction; the device signs what the library has read back. */
export async function signShielded(
  account: ZcashAccount,
  transaction: ZcashTransaction,
  onDevice: OnDevice,
): Promise<SignedOperation> {
  const { amount, memo, recipient, zcashFee } = transaction
  const { currency, index, privateInfo } = account
  if (!zcashFee) throw new ZcashPreparedBuildMismatch()
  if (!privateInfo?.ufvk || !privateInfo.shieldedAddress) throw new ZcashShieldedKeyMissing()
  const isTransparent = isTransparentSpend(transaction.transferType)
  const coins = isTransparent ? requirePreparedInputs(account, transaction) : []
  const request = {
    ...getIndexer(currency.id),
    transparentInputs: await getTransparentSigningInputs(account, coins),
    notes: isTransparent ? [] : requireNotes(account, transaction),
    ufvk: privateInfo.ufvk,
    accountIndex: index,
    recipient,
    amountZat: amount.toFixed(),
    feeZat: zcashFee.toFixed(),
    ...(memo && { memo }),
    changeAddress: privateInfo.shieldedAddress,
  }
  const { pcztHex, pcztTransaction, feeZat } = await askNative(native =>
    native.buildIronwoodTransaction(request),
  )
  if (!zcashFee.eq(feeZat)) throw new ZcashPreparedBuildMismatch()

  const signatures = await onDevice(async (app, callbacks) => {
    callbacks.onDeviceSignatureRequested?.()
    const signed = await app.signPcztTransaction(pcztTransaction)
    callbacks.onDeviceSignatureGranted?.()
    return signed
  })
  const signature = await askNative(native =>
    native.finalizeTransaction({ pcztHex, ...signatures }),
  )
  const validUntilHeight = readExpiryHeight(signature)
  const operation = describeOperation(account, transaction, coins)
  return { signature, operation: { ...operation, ...(validUntilHeight && { validUntilHeight }) } }
}

function requireNotes(
  account: ZcashAccount,
  { selectedNotes = [] }: ZcashTransaction,
): ZcashNote[] {
  const spendable = getSpendableNotes(account, getReservedNullifiers(account))
  const free = new Set(spendable.map(({ nullifier }) => nullifier))
  const outputs = (account.privateInfo?.transactions ?? []).flatMap(listOutputs)
  return selectedNotes.map(({ nullifier }) => {
    const output = outputs.find(output => output.nullifier === nullifier)
    if (!output || !free.has(nullifier)) throw new ZcashPreparedBuildMismatch()
    const { rho = '', rseed = '', cmx = '', position = 0, recipient = '', amount } = output
    return { nullifier, rho, rseed, cmx, position, recipient, amount: amount.toFixed() }
  })
}

/** What the library must know of each coin. */
export async function getTransparentSigningInputs(
  account: ZcashAccount,
  coins: BitcoinOutput[],
): Promise<ZcashTransparentInput[]> {
  if (coins.length === 0) return []
  const { xpub: engine } = getBitcoinWalletAccount(account)
  const { getPubkeyAt, toOutputScript } = cryptoFactory(engine.currencyId)
  const addresses = indexAddresses(engine)
  return Promise.all(
    coins.map(async ({ address = '', hash, outputIndex: vout, value }) => {
      const place = addresses.get(address)
      if (!place) {
        const fault = address ? "isn't recognized by this account yet" : 'is missing address data'
        throw new ZcashUtxoNotInAccount(
          `Can't sign this transaction: one of your Zcash coins ${fault}. ` +
            'Please re-sync your account and try again.',
          { txid: hash, vout },
        )
      }
      const { account: derivationScope, index: addressIndex } = place
      const key = await getPubkeyAt(engine.xpub, derivationScope, addressIndex)
      return {
        // As inputs name it: the reverse of what people see.
        txid: (hash.match(/../g) ?? []).reverse().join(''),
        vout,
        scriptPubKey: bytesToHex(toOutputScript(address)),
        valueZat: value.toFixed(),
        pubkey: bytesToHex(key),
        derivationScope,
        addressIndex,
      }
    }),
  )
}

/** How the account shows the payment until a sync finds it. */
function describeOperation(
  { freshAddress, id, privateInfo }: ZcashAccount,
  transaction: ZcashTransaction,
  coins: BitcoinOutput[],
): Operation {
  const { amount, memo, recipient, selectedNotes = [], transferType } = transaction
  const { zcashFee: fee = amount.times(0) } = transaction
  const isTransparent = isTransparentSpend(transferType)
  const isOwn = recipient === freshAddress || recipient === privateInfo?.shieldedAddress
  const type = isOwn ? 'FEES' : isTransparent ? 'OUT' : 'SHIELDED_TX_IRONWOOD_OUT'
  const inputRefs = coins.map(({ hash, outputIndex, address = '' }) => ({
    hash,
    outputIndex,
    address,
  }))
  return {
    id: encodeOperationId(id, '', type),
    hash: '',
    type,
    accountId: id,
    date: new Date(),
    value: isOwn ? fee : amount.plus(fee),
    fee,
    recipients: [recipient],
    senders: isTransparent
      ? [...new Set(inputRefs.map(({ address }) => address))]
      : [privateInfo?.shieldedAddress ?? ''],
    blockHeight: null,
    blockHash: null,
    extra: {
      ...(isTransparent && { inputs: coins.map(toInputKey), inputRefs }),
      ...(memo && { memo }),
      zcashPrivate: true,
      shieldedNullifiers: selectedNotes.map(({ nullifier }) => nullifier),
    },
  }
}
