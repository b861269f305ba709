import { expect, test } from 'vitest'
import { getAccountShape } from '#coins/bitcoin/engine/account-shape.ts'
import { getWalletAccountPath, makeWalletParams } from '#coins/bitcoin/engine/wallet-account.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getNewAccountModes } from '#core/derivation/derivation-modes.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { hostServices } from '../../../http/service-host.ts'
import { services, settings } from '../../bitcoin.ts'
import { chainCurrencyIds } from './chain-rules.ts'

test('the wallet finds the test money of every chain', async () => {
  const host = await hostServices(services)
  KovaConfig.setAllOverrides(settings(host.addressOf).config ?? {})
  const balances = chainCurrencyIds.map(async id => {
    const currency = getCryptoCurrencyById(id)
    const [derivationMode = ''] = getNewAccountModes(currency)
    const params = makeWalletParams(currency, derivationMode, 0)
    const { node } = secp256k1Key(splitDerivationPath(getWalletAccountPath(params)))
    const place = { currency, derivationMode, index: 0, address: '', derivationPath: '' }
    const rest = { xpub: node.publicExtendedKey }
    const shape = await getAccountShape({ ...place, rest }, { paginationConfig: {} })
    return [id, 'balance' in shape && shape.balance?.toFixed()]
  })
  const found = await Promise.all(balances)
  await host.stop()
  expect(found).toEqual(chainCurrencyIds.map(id => [id, '1633000000']))
})
