import {
  type ClearSignContextSuccess,
  isSolanaContextSuccess,
  type SolanaContextType,
} from '#clear-signing/core/clear-sign-context.ts'
import type { ContextInput } from '#clear-signing/core/context-input.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'
import { provideSolanaContext } from '../commands/descriptors.ts'
import { getChallengeRequest } from '../commands/requests.ts'
import { askSolanaApp } from '../commands/solana-request.ts'
import type { NeededFacts, Place } from './needed-facts.ts'

export type SolanaDevice = Pick<DeviceSessionAccess, 'sendCommand' | 'getDeviceModel'>

const logger = createLogger(['SignerSolana', 'provideFacts'])

/** Tells the device what it must know of accounts. Without a fact it shows less, but it still shows. */
export async function provideFacts(
  device: SolanaDevice,
  contextModule: ContextModule,
  { tokenAccounts, mints, names }: NeededFacts,
): Promise<void> {
  /** Asks for one fact and hands it on. */
  const provide = async <Type extends SolanaContextType>(
    type: Type,
    input: ContextInput,
  ): Promise<ClearSignContextSuccess<Type>['payload'] | undefined> => {
    const { id: deviceModelId } = device.getDeviceModel()
    const [context] = await contextModule.getContexts({ ...input, deviceModelId }, [type])
    if (!context || !isSolanaContextSuccess(context)) {
      logger.warn('[run] satellite fetch yielded no descriptor (degraded)', { data: { type } })
      return undefined
    }
    const result = await provideSolanaContext(device, context, [])
    if ('error' in result) {
      const text = 'optional descriptor provisioning failed; continuing with degraded clear-signing'
      logger.warn(`[run] ${text}`, { data: { type, ...result } })
    }
    return context.payload as ClearSignContextSuccess<Type>['payload']
  }
  /** For facts that a service signs together with a challenge just given. */
  const provideFresh = async <Type extends SolanaContextType>(
    type: Type,
    toInput: (challenge: string) => ContextInput,
  ) => {
    const answer = await askSolanaApp(device, getChallengeRequest)
    if (!('error' in answer)) return provide(type, toInput(answer.data))
    logger.warn('[run] GET CHALLENGE failed; skipping descriptor', { data: { type } })
    return undefined
  }

  const resolved = new Map<string, string | undefined>()
  const findAddress = async ({ address, lookup }: Place): Promise<string | undefined> => {
    if (!lookup) return address
    const key = `${lookup.altAddress}:${lookup.entryIndex}`
    if (!resolved.has(key)) {
      const toInput = (challenge: string) => ({ requests: [{ ...lookup, challenge }] })
      resolved.set(key, (await provideFresh('SOLANA_ALT_RESOLUTION', toInput))?.resolvedAddress)
    }
    return resolved.get(key)
  }

  const tokens = new Set<string>()
  for (const place of tokenAccounts.values()) {
    const tokenAccount = await findAddress(place)
    if (!tokenAccount) continue
    const state = await provideFresh('SOLANA_TOKEN_ACCOUNT_STATE', challenge => ({
      requests: [{ tokenAccount, challenge }],
    }))
    if (state?.mint) tokens.add(state.mint)
  }
  for (const place of mints.values()) {
    const mint = await findAddress(place)
    if (mint) tokens.add(mint)
  }
  for (const mint of tokens) {
    if (await provide('SOLANA_TOKEN_INFO', { mints: [mint] })) continue
    const text = '[run] TOKEN_INFO fetch returned no descriptor; instruction may be pinned'
    logger.warn(text, { data: { mint } })
  }
  for (const { place, types, sources } of names.values()) {
    const address = await findAddress(place)
    if (!address) continue
    await provideFresh('SOLANA_TRUSTED_NAME', challenge => ({
      requests: [{ address, challenge, types, sources }],
    }))
  }
}
