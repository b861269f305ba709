import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Logger } from '#device/kit/logger.ts'
import { defineContextLoader, type LoaderTools } from '../core/context-loader.ts'
import type { SolanaBasicFlowRule } from '../core/solana-payloads.ts'
import { logFailure } from '../solana-accounts/signed-facts.ts'
import { getProgramRecord, type ProgramRecord } from './program-record.ts'

/** The short forms in which the programs of a transaction can be shown together. */
export function basicFlowRuleLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'SolanaBasicFlowRuleContextLoader',
    types: ['SOLANA_BASIC_FLOW_RULE'],
    input: z.object({ programIds: z.array(z.string()), network: z.string().optional() }),
    async load({ programIds, network }, logger) {
      const records = await Promise.all(
        [...new Set(programIds)].map(programId =>
          getProgramRecord(tools, programId, network).catch(error => {
            if (isErrorNamed(error, 'InstructionInfoNotFoundError')) {
              logger.debug('[load] Program not in CAL, no signing route', { data: { programId } })
              return undefined
            }
            const text = '[load] Failed to fetch signing routes from CAL'
            return logFailure(logger.warn, text, { programId })(error)
          }),
        ),
      )
      const rules = new Map<string, SolanaBasicFlowRule>()
      for (const record of records) if (record) addRules(rules, record, logger)
      logger.debug('[load] Built basic-flow rules', { data: { ids: [...rules.keys()] } })
      return [...rules.values()].map(payload => ({ type: 'SOLANA_BASIC_FLOW_RULE', payload }))
    },
  })
}

function addRules(
  rules: Map<string, SolanaBasicFlowRule>,
  { programId, basicFlowTags }: ProgramRecord,
  logger: Logger,
): void {
  for (const { discriminator, rule: id, role } of basicFlowTags) {
    const bytes = readHex(discriminator)
    if (!bytes) {
      // Without a discriminator it would fit every instruction.
      logger.warn('[load] Skipping tag with invalid discriminator', {
        data: { programId, discriminator, rule: id },
      })
      continue
    }
    const rule = rules.get(id) ?? { id, required: [], allowed: [] }
    rules.set(id, rule)
    const entry = rule[role].find(one => one.programId === programId)
    if (entry) entry.discriminators.push(bytes)
    else rule[role].push({ programId, discriminators: [bytes] })
  }
}
