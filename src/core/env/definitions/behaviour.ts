import { integer, jsonRecord, onOff, text } from '../env-definition.ts'

const MINUTE = 60_000

/** How the wallet itself behaves, whatever the chain. */
export const behaviourEnvs = {
  CONFIG_OVERRIDES: jsonRecord('Configuration values by key, merged over the built-in ones'),
  FEATURE_FLAGS: jsonRecord('Feature flags by id, over the remote ones'),

  TALISO_CLIENT_VERSION: text(
    '',
    'How this client names itself to the services. Each start sets it anew',
  ),
  GET_CALLS_TIMEOUT: integer(MINUTE, 'Milliseconds after which a read request gives up'),
  GET_CALLS_RETRY: integer(2, 'How often a failed read request is sent again'),
  ENABLE_NETWORK_LOGS: onOff(false, 'Requests and answers are logged'),
  DEBUG_HTTP_RESPONSE: onOff(false, 'The log holds the bodies of answers'),
  EXPORT_MAX_LOGS: integer(5000, 'Most log records in an export'),
  EXPORT_EXCLUDED_LOG_TYPES: text('', 'Log types that no export holds, separated by commas'),
  VERBOSE: text('', 'Log types that the main process prints, separated by commas'),

  DISABLE_TRANSACTION_BROADCAST: onOff(false, 'Signed transactions are not broadcast'),
  OPERATION_OPTIMISTIC_RETENTION: integer(
    30 * MINUTE,
    'Milliseconds after which a pending payment is looked for; one that nobody knows holds nothing more',
  ),
  ADDRESS_POISONING_FAMILIES: text(
    'evm,tron,ton',
    'Families whose transfers of nothing are hidden, separated by commas',
  ),
  DEBUG_UTXO_DISPLAY: integer(4, 'Unspent outputs that a debug text lists'),

  FORCE_PROVIDER: integer(1, 'Provider whose apps and firmware the device manager offers'),
  MANAGER_DEV_MODE: onOff(false, 'The device manager offers apps for developers'),
  SWAP_DISABLE_APPS_INSTALL: onOff(false, 'An exchange opens its own app and installs no other'),
}
