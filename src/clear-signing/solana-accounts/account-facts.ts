import { z } from 'zod'
import { createLogger } from '#device/kit/logger.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { appendSignatureToPayload, SIGNATURE_TAG } from '../core/signed-payload.ts'
import { failure } from '../core/signing-services.ts'
import { askForFact, fetchDescriptorsWithCertificates, toDescriptor } from './signed-facts.ts'

// Facts about accounts that a transaction only names: the device asks for them one by one.

const textSchema = z.string().min(1)
const keyShape = { keyId: z.string(), keyUsage: z.string() }
const factShape = { ...keyShape, signedDescriptor: z.string() }
/** What the device can do without, whatever stands in its place. */
const optionalTextSchema = z.string().optional().catch(undefined)

/** The address behind an entry of a lookup table. */
export function altResolutionLoader(tools: LoaderTools) {
  const source = 'HttpAltResolutionDataSource'
  const schema = z.object({ ...factShape, resolvedAddress: optionalTextSchema })
  /** Transactions name an entry by one byte. */
  const indexSchema = z.int().min(0).max(255)
  return defineContextLoader({
    name: 'AltResolutionContextLoader',
    types: ['SOLANA_ALT_RESOLUTION'],
    input: z.object({
      deviceModelId: deviceModelSchema,
      requests: z
        .array(z.object({ altAddress: textSchema, entryIndex: z.number(), challenge: textSchema }))
        .nonempty(),
    }),
    load: (input, logger) =>
      fetchDescriptorsWithCertificates(tools, {
        ...input,
        logger,
        label: 'ALT_RESOLUTION',
        describe: ({ altAddress, entryIndex }) => ({ altAddress, entryIndex }),
        async fetch({ altAddress, entryIndex, challenge }) {
          const { error } = indexSchema.safeParse(entryIndex)
          if (error) {
            const reason = z.prettifyError(error)
            throw failure(`${source}: invalid entryIndex (got ${entryIndex}): ${reason}`)
          }
          const subject = `(${altAddress}, ${entryIndex})`
          const fact = await askForFact(tools, {
            source,
            fact: 'ALT resolution',
            subject,
            path: ['v2', 'solana', 'alt-resolution', altAddress, entryIndex],
            params: { challenge },
            schema,
          })
          const refusal = `${source}: invalid hex in signedDescriptor for ${subject}`
          return { ...fact, descriptor: toDescriptor(fact.signedDescriptor, refusal) }
        },
        toContext: ({ descriptor, resolvedAddress }, certificate) => ({
          type: 'SOLANA_ALT_RESOLUTION',
          payload: { descriptor, resolvedAddress },
          certificate,
        }),
      }),
  })
}

/** Which token an account holds, and for whom. */
export function tokenAccountStateLoader(tools: LoaderTools) {
  const source = 'HttpTokenAccountStateDataSource'
  const sourceLogger = createLogger(['ContextModule', source])
  const schema = z.object({
    ...factShape,
    mint: optionalTextSchema,
    owner: z.unknown().optional(),
    nativePreBalance: z.unknown().optional(),
  })
  return defineContextLoader({
    name: 'TokenAccountStateContextLoader',
    types: ['SOLANA_TOKEN_ACCOUNT_STATE'],
    input: z.object({
      deviceModelId: deviceModelSchema,
      requests: z.array(z.object({ tokenAccount: textSchema, challenge: textSchema })).nonempty(),
    }),
    load: (input, logger) =>
      fetchDescriptorsWithCertificates(tools, {
        ...input,
        logger,
        label: 'TOKEN_ACCOUNT_STATE',
        describe: ({ tokenAccount }) => ({ tokenAccount }),
        async fetch({ tokenAccount, challenge }) {
          const fact = await askForFact(tools, {
            source,
            fact: 'token account state',
            subject: tokenAccount,
            path: ['v2', 'solana', 'token-account-state', tokenAccount],
            params: { challenge },
            schema,
          })
          const details = { data: { tokenAccount } }
          if (fact.owner && !fact.mint) {
            sourceLogger.warn(
              '[getTokenAccountState] response has owner but no mint — canonical-ATA check will fail and the OWNER binding will be dropped by the device',
              details,
            )
          }
          const refusal = `${source}: invalid hex in signedDescriptor for ${tokenAccount}`
          const descriptor = toDescriptor(fact.signedDescriptor, refusal)
          if (fact.nativePreBalance === undefined) {
            sourceLogger.debug(
              '[getTokenAccountState] nativePreBalance absent in response — native resets will not attest wrappable excess',
              details,
            )
          }
          return { ...fact, descriptor }
        },
        toContext: ({ descriptor, mint }, certificate) => ({
          type: 'SOLANA_TOKEN_ACCOUNT_STATE',
          payload: { descriptor, mint },
          certificate,
        }),
      }),
  })
}

/** Unverified: the service's names of networks. Those of others than the main one are not known. */
const networkNames = new Map([['solana-mainnet', 'mainnet']])

export function solanaTrustedNameLoader(tools: LoaderTools) {
  const source = 'HttpSolanaTrustedNameDataSource'
  const schema = z.object({
    ...keyShape,
    signedDescriptor: z.object({
      data: z.string(),
      signatures: z.record(z.string(), z.string()),
    }),
  })
  const { mode } = tools.config.cal
  return defineContextLoader({
    name: 'SolanaTrustedNameContextLoader',
    types: ['SOLANA_TRUSTED_NAME'],
    input: z.object({
      deviceModelId: deviceModelSchema,
      network: z.string().optional(),
      requests: z
        .array(
          z.object({
            address: textSchema,
            challenge: textSchema,
            types: z.array(z.string()),
            sources: z.array(z.string()),
          }),
        )
        .nonempty(),
    }),
    load: ({ network = '', ...input }, logger) =>
      fetchDescriptorsWithCertificates(tools, {
        ...input,
        logger,
        label: 'TRUSTED_NAME',
        describe: ({ address }) => ({ address }),
        async fetch({ address, challenge, types, sources }) {
          const networkName = networkNames.get(network) ?? 'mainnet'
          const { signedDescriptor, ...key } = await askForFact(tools, {
            source,
            fact: 'trusted name',
            subject: address,
            path: ['v2', 'names', 'solana', networkName, 'reverse', address],
            params: { types: types.join(), sources: sources.join(), challenge },
            schema,
          })
          const { data, signatures } = signedDescriptor
          const signature = signatures[mode]
          if (!signature) throw failure(`${source}: missing ${mode} signature for ${address}`)
          const descriptor = toDescriptor(
            appendSignatureToPayload(data, signature, SIGNATURE_TAG),
            `${source}: invalid signed descriptor for ${address}`,
          )
          return { ...key, descriptor }
        },
        toContext: ({ descriptor: payload }, certificate) => ({
          type: 'SOLANA_TRUSTED_NAME',
          payload,
          certificate,
        }),
      }),
  })
}
