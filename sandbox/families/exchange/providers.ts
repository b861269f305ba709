import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { secp256k1Key } from '../../device/test-keys.ts'
import { failure, type Query } from '../../service.ts'
import { signData } from '../../services/signed-data.ts'
import { perpsProvider } from '../perpetuals/trading-accounts.ts'

type Provider = {
  id: string
  name: string
  services: string[]
  key: Uint8Array
  /** Makes an offer only when it is asked for by name. */
  isOnDemand?: boolean
}

const providers: Provider[] = [
  { id: 'changelly', name: 'Changelly', services: ['swap'], key: keyAt(1) },
  { id: 'nearintents', name: 'NEAR Intents', services: ['swap'], key: keyAt(2) },
  { id: 'moonpay', name: 'MoonPay', services: ['swap', 'sell', 'fund'], key: keyAt(3) },
  { id: perpsProvider, name: 'SwapKit', services: ['swap'], key: keyAt(4), isOnDemand: true },
]

export const listProviders = (service: string) =>
  providers.filter(({ services }) => services.includes(service))

/** An offer as the wallet gets it. */
export function signOffer(service: string, providerId: unknown, offer: Uint8Array) {
  const provider = listProviders(service).find(({ id }) => id === providerId)
  if (!provider) throw failure(400, `no ${service} provider "${providerId}"`)
  return {
    binaryPayload: bytesToHex(offer),
    signature: bytesToHex(secp256k1.sign(offer, provider.key)),
  }
}

/** The crypto-assets service's records, by which the device knows the providers' keys. */
export const describePartners = ({ service_name: service = '' }: Query) =>
  listProviders(service).map(({ id, name, key }) => {
    const publicKey = secp256k1.getPublicKey(key)
    const curve = 'secp256k1'
    return {
      partner_id: id,
      name,
      public_key: bytesToHex(publicKey),
      public_key_curve: curve,
      service_app_version: 2,
      descriptor: signData(
        concatBytes(
          ...[utf8ToBytes(name), utf8ToBytes(curve), publicKey].flatMap(field => [
            Uint8Array.of(0, field.length),
            field,
          ]),
        ),
      ),
    }
  })

function keyAt(index: number): Uint8Array {
  return secp256k1Key([7, index]).privateKey
}
