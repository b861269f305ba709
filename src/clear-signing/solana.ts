import { signingReporter } from './checks/signing-reports.ts'
import { solanaTransactionCheckLoader } from './checks/transaction-checks.ts'
import { type ContextModule, createContextModule } from './core/context-module.ts'
import { createLoaderTools } from './loader-tools.ts'
import {
  altResolutionLoader,
  solanaTrustedNameLoader,
  tokenAccountStateLoader,
} from './solana-accounts/account-facts.ts'
import { swapTemplateLoader } from './solana-accounts/swap-template-loader.ts'
import { solanaTokenLoader } from './solana-accounts/token-loader.ts'
import { ownerInfoLoader } from './solana-accounts/token-owner.ts'
import { basicFlowRuleLoader } from './solana-programs/basic-flow-rules.ts'
import { enumVariantLoader, instructionInfoLoader } from './solana-programs/instruction-loaders.ts'
import { tokenInfoLoader } from './solana-programs/token-info-loader.ts'

/** Contexts come in the order of these loaders. */
const loaders = [
  solanaTokenLoader,
  swapTemplateLoader,
  ownerInfoLoader,
  solanaTransactionCheckLoader,
  instructionInfoLoader,
  enumVariantLoader,
  tokenInfoLoader,
  tokenAccountStateLoader,
  altResolutionLoader,
  solanaTrustedNameLoader,
  basicFlowRuleLoader,
]

/** For everything that the Solana app signs. */
export function createSolanaContextModule(
  ...services: Parameters<typeof createLoaderTools>
): ContextModule {
  const tools = createLoaderTools(...services)
  return createContextModule({
    loaders: loaders.map(create => create(tools)),
    reporter: signingReporter,
  })
}
