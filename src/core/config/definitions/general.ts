import type { ConfigDefaults } from '../config-definition.ts'

export const generalConfig = {
  config_casper_generic_bridge: {
    type: 'boolean',
    default: true,
    description: 'Casper accounts run on the bridge that the families share. Nothing reads it yet',
  },
  config_generic_operation_history: {
    type: 'object',
    default: { pageSize: { evm: 100, celo: 100 }, maxPageSize: 200 },
    description: 'Operations that the shared bridge asks for at once, by family',
  },
} satisfies ConfigDefaults
