import { getAccountBridgeByFamily } from '#core/bridges/bridge-lookup.ts'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getRegistriesForDomain, validateDomain } from '#core/domain-names/registries.ts'
import { resolveDomain } from '#core/domain-names/resolve-domain.ts'
import { contactSchemas } from '#packages/contacts/entity-contact/contact-schemas.ts'
import type {
  AddressValidationResult,
  ValidateAddress,
} from '#packages/contacts/platform-contacts/address-entry.ts'

const ENS = 'ens'

const services = {
  findTokenById: (id: string) => getCryptoAssetsStore().findTokenById(id),
  getAccountBridgeByFamily,
  supportsDomain: sendFeatures.supportsDomain,
  getRegistriesForDomain,
  resolveDomain,
  validateDomain,
  isAddressSanctioned,
}
type Services = typeof services

/** An address, or a name that stands for one, is good when its network takes it and nobody forbids it. */
export const createContactAddressValidation =
  (services: Services): ValidateAddress =>
  async request => {
    try {
      return await validate(request, services)
    } catch {
      return { status: 'unavailable' }
    }
  }

const validation = { validateAddress: createContactAddressValidation(services) }

export const useContactAddressValidation = () => validation

async function validate(
  { currencyId, address: typed }: Parameters<ValidateAddress>[0],
  services: Services,
): Promise<AddressValidationResult> {
  const network = await findNetwork(currencyId, services)
  if (!network) return { status: 'unavailable' }

  const isDomain = services.supportsDomain(network) && isEnsName(typed, services)
  const address = isDomain ? await resolve(typed.toLowerCase(), services) : typed
  if (!address) return { status: 'domain_not_found' }

  const bridge = await services.getAccountBridgeByFamily(getCurrencyFamily(network))
  const isValid = await bridge.validateAddress(address, { currencyId: network.id })
  if (!isValid) {
    const problem = findCoinModuleOf(network)?.findChecksumProblem?.(address)
    return { status: problem ?? 'invalid_format', isDomain }
  }
  if (await services.isAddressSanctioned(network, address))
    return { status: 'sanctioned', isDomain }
  const resolvedAddress = contactSchemas.addressValue.parse(address)
  return { status: 'valid', resolvedAddress, isDomain }
}

async function findNetwork(
  currencyId: string,
  { findTokenById }: Services,
): Promise<CryptoCurrency | undefined> {
  const currency = findCryptoCurrencyById(currencyId)
  if (currency) return currency
  const token = await findTokenById(currencyId)
  return token && findCryptoCurrencyById(token.parentCurrencyId)
}

const isEnsName = (text: string, { getRegistriesForDomain }: Services) =>
  getRegistriesForDomain(text.toLowerCase()).some(({ name }) => name === ENS)

async function resolve(name: string, services: Services): Promise<string | undefined> {
  if (!services.validateDomain(name)) return undefined
  const [first] = await services.resolveDomain(name, ENS)
  return first?.address
}
