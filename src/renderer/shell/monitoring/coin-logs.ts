import { sanitizeLogMessage } from '#core/log/log-text.ts'
import type { CoinModuleCallEvent } from '#core/observability/coin-module-calls.ts'
import { getCoinObservabilityConfig } from '#core/observability/observability-config.ts'
import type { TransactionEvent } from '#core/observability/transaction-events.ts'
import { createCoinModuleCallSampler } from './coin-module-call-sampler.ts'
import { getRunningMonitoring } from './running-monitoring.ts'

const isSampled = createCoinModuleCallSampler(getCoinObservabilityConfig)

export function logCoinModuleCall(event: CoinModuleCallEvent): void {
  const monitoring = getRunningMonitoring()
  if (!monitoring || !isSampled(event)) return
  const level = event.status === 'failure' ? 'error' : 'info'
  monitoring.log(level, 'coin_module_call', { coinModule: event })
}

export function logTxBroadcast(event: TransactionEvent): void {
  const monitoring = getRunningMonitoring()
  if (!monitoring || !getCoinObservabilityConfig() || event.stage !== 'broadcast') return
  const broadcast = {
    family: event.family,
    currency_id: event.currencyId,
    token_id: event.tokenId,
    pathway: event.pathway,
    source_type: event.source.type,
    manifest_id: event.manifestId,
    is_testnet: event.isTestnet,
    is_send_max: event.isSendMax,
    app_version: event.appVersion,
  }
  if (event.status === 'success') {
    monitoring.log('info', 'tx_broadcast', { broadcast })
    return
  }
  const { error, errorCategory } = event
  const failure = {
    error_name: error?.name,
    error_message: error && sanitizeLogMessage(error.message),
    error_category: errorCategory,
  }
  monitoring.log('error', 'tx_broadcast', { broadcast: { ...broadcast, ...failure } })
}
