import { z } from 'zod'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { appendSignatureToPayload, SIGNATURE_TAG } from '../core/signed-payload.ts'
import { failure } from '../core/signing-services.ts'
import { askForFact, loadEach, needCertificate, toDescriptor } from './signed-facts.ts'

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
    load: ({ requests, deviceModelId }) =>
      loadEach(requests, async ({ altAddress, entryIndex, challenge }) => {
        const { error } = indexSchema.safeParse(entryIndex)
        if (error) {
          const reason = z.prettifyError(error)
          throw failure(`${source}: invalid entryIndex (got ${entryIndex}): ${reason}`)
        }
        const subject = `(${altAddress}, ${entryIndex})`
        const { signedDescriptor, resolvedAddress, ...key } = await askForFact(tools, {
          source,
          fact: 'ALT resolution',
          subject,
          path: ['v2', 'solana', 'alt-resolution', altAddress, entryIndex],
          params: { challenge },
          schema,
        })
        const refusal = `${source}: invalid hex in signedDescriptor for ${subject}`
        const descriptor = toDescriptor(signedDescriptor, refusal)
        const certificate = await needCertificate(
          tools,
          key,
          deviceModelId,
          'ALT_RESOLUTION: certificate',
        )
        const payload = { descriptor, resolvedAddress }
        return { type: 'SOLANA_ALT_RESOLUTION', payload, certificate }
      }),
  })
}

/** Which token an account holds, and for whom. */
export function tokenAccountStateLoader(tools: LoaderTools) {
  const source = 'HttpTokenAccountStateDataSource'
  const schema = z.object({
    ...factShape,
    mint: optionalTextSchema,
    owner: z.unknown().optional(),
  })
  return defineContextLoader({
    name: 'TokenAccountStateContextLoader',
    types: ['SOLANA_TOKEN_ACCOUNT_STATE'],
    input: z.object({
      deviceModelId: deviceModelSchema,
      requests: z.array(z.object({ tokenAccount: textSchema, challenge: textSchema })).nonempty(),
    }),
    load: ({ requests, deviceModelId }, logger) =>
      loadEach(requests, async ({ tokenAccount, challenge }) => {
        const { signedDescriptor, mint, owner, ...key } = await askForFact(tools, {
          source,
          fact: 'token account state',
          subject: tokenAccount,
          path: ['v2', 'solana', 'token-account-state', tokenAccount],
          params: { challenge },
          schema,
        })
        if (owner && !mint) {
          logger.warn('The device will not name the owner of an account without its token', {
            data: { tokenAccount },
          })
        }
        const refusal = `${source}: invalid hex in signedDescriptor for ${tokenAccount}`
        const descriptor = toDescriptor(signedDescriptor, refusal)
        const certificate = await needCertificate(
          tools,
          key,
          deviceModelId,
          'TOKEN_ACCOUNT_STATE: certificate',
        )
        return { type: 'SOLANA_TOKEN_ACCOUNT_STATE', payload: { descriptor, mint }, certificate }
      }),
  })
}

/** No text gives the service's names of other networks than the main one. */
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
    load: ({ requests, deviceModelId, network = '' }) =>
      loadEach(requests, async ({ address, challenge, types, sources }) => {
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
        const payload = toDescriptor(
          appendSignatureToPayload(data, signature, SIGNATURE_TAG),
          `${source}: invalid signed descriptor for ${address}`,
        )
        const certificate = await needCertificate(
          tools,
          key,
          deviceModelId,
          'TRUSTED_NAME: certificate',
        )
        return { type: 'SOLANA_TRUSTED_NAME', payload, certificate }
      }),
  })
}
