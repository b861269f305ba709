import type { SigningKey } from '../core/context-loader.ts'

/** What a key signs, by the name that the service knows, and the number that the device knows. */
const keyUsageNumbers = {
  genuine_check: 1,
  exchange_payload: 2,
  nft_meta: 3,
  trusted_name: 4,
  backup_provider: 5,
  restova_orchestrator: 6,
  plugin_meta: 7,
  coin_meta: 8,
  seed_id_auth: 9,
  tx_simulation_signer: 10,
  calldata: 11,
  network: 12,
  swap_template: 13,
  qse_multisig: 14,
  gated_signing: 15,
} as const
type KeyUsage = keyof typeof keyUsageNumbers

/** -1 for a usage that the device does not know. */
export function mapKeyUsageForFirmware(keyUsage: string): number {
  return Object.hasOwn(keyUsageNumbers, keyUsage) ? keyUsageNumbers[keyUsage as KeyUsage] : -1
}

/** The keys that loaders ask for by name. Only the last three names are known from elsewhere. */
export const signingKeys = {
  calldata: { keyId: 'cal_calldata_key', keyUsage: 'calldata' },
  network: { keyId: 'cal_network', keyUsage: 'network' },
  gatedSigning: { keyId: 'cal_gated_signing', keyUsage: 'gated_signing' },
  swapTemplate: { keyId: 'swap_template_key', keyUsage: 'swap_template' },
  erc20: { keyId: 'erc20_metadata_key', keyUsage: 'coin_meta' },
  token: { keyId: 'token_metadata_key', keyUsage: 'coin_meta' },
  trustedName: { keyId: 'domain_metadata_key', keyUsage: 'trusted_name' },
} as const satisfies Record<string, SigningKey & { keyUsage: KeyUsage }>
