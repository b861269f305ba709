import { calldataLoader } from './calldata/calldata-loader.ts'
import { signingReporter } from './checks/signing-reports.ts'
import {
  ethereumTransactionCheckLoader,
  ethereumTypedDataCheckLoader,
} from './checks/transaction-checks.ts'
import { type ContextModule, createContextModule } from './core/context-module.ts'
import { createLoaderTools } from './loader-tools.ts'
import { dynamicNetworkLoader } from './names/dynamic-networks.ts'
import { gatedSigningLoader, gatedSigningTypedDataLoader } from './names/gated-signing.ts'
import { proxyFieldLoader } from './names/proxies.ts'
import { safeAddressLoader } from './names/safe-accounts.ts'
import {
  domainNameFieldLoader,
  trustedNameFieldLoader,
  trustedNameLoader,
} from './names/trusted-names.ts'
import { externalPluginLoader } from './tokens/external-plugin-loader.ts'
import { nftFieldLoader, nftLoader } from './tokens/nft-loaders.ts'
import { tokenFieldLoader, tokenLoader } from './tokens/token-loaders.ts'
import { createTypedDataLoader } from './typed-data/typed-data-loader.ts'

/** Contexts come in the order of these loaders. */
const loaders = [
  externalPluginLoader,
  trustedNameLoader,
  nftLoader,
  tokenLoader,
  calldataLoader,
  dynamicNetworkLoader,
  safeAddressLoader,
  gatedSigningLoader,
  gatedSigningTypedDataLoader,
  ethereumTransactionCheckLoader,
  ethereumTypedDataCheckLoader,
]

const fieldLoaders = [
  nftFieldLoader,
  tokenFieldLoader,
  trustedNameFieldLoader,
  domainNameFieldLoader,
  proxyFieldLoader,
]

/** For everything that an Ethereum app signs, on any EVM chain. */
export function createEthereumContextModule(
  ...services: Parameters<typeof createLoaderTools>
): ContextModule {
  const tools = createLoaderTools(...services)
  return createContextModule({
    loaders: loaders.map(create => create(tools)),
    fieldLoaders: fieldLoaders.map(create => create(tools)),
    typedDataLoader: createTypedDataLoader(tools),
    reporter: signingReporter,
  })
}
