import { bytesToHex } from '@noble/hashes/utils.js'
import type { AddressStep } from '#core/bridge-builders/scan-accounts.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { AddressResult, SignerContext } from '#core/model/device-access.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { createWalletAccount, getWalletAccountPath, makeWalletParams } from './wallet-account.ts'
import { getNewAddress, RECEIVE_BRANCH } from './xpub-engine.ts'

type XpubSigner = {
  getWalletXpub(o: { path: string; xpubVersion: number }): Promise<string>
}

/**
 * One step of a scan: the device gives an account's extended public key, and the wallet derives the
 * rest. The key reaches the account's first sync.
 */
export function createScanStep(signerContext: SignerContext<XpubSigner>) {
  return async (step: AddressStep): Promise<AddressResult> => {
    const { currency, derivationMode, deviceId, index } = step
    const params = makeWalletParams(currency, derivationMode, index)
    const { network, getPubkeyAt } = cryptoFactory(currency.id)
    const request = { path: getWalletAccountPath(params), xpubVersion: network.bip32.public }
    const xpub = await signerContext(deviceId, signer => signer.getWalletXpub(request), currency)
    const account = createWalletAccount(params, xpub)
    const { address } = await getNewAddress(account.xpub, RECEIVE_BRANCH)
    const publicKey = bytesToHex(await getPubkeyAt(xpub, RECEIVE_BRANCH, 0))
    return { address, path: getAccountPath(currency, derivationMode, index), publicKey, xpub }
  }
}
