import { z } from 'zod'
import { DEVICE_MODEL_IDS } from '#core/device-models/device-model.ts'
import { isHexaString } from '#core/encoding/hex.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Certificate } from '#device/commands/load-certificate.ts'
import { createLogger, type Logger } from '#device/kit/logger.ts'
import type { ClearSignContext, ClearSignContextType } from './clear-sign-context.ts'
import type { ContextInput, FieldContextInput } from './context-input.ts'
import type { AskService, SigningServicesConfig } from './signing-services.ts'

export type ContextLoader = {
  canHandle(input: ContextInput, expectedTypes: readonly ClearSignContextType[]): boolean
  /** Never rejects: a failure is a context of its own. */
  load(input: ContextInput): Promise<ClearSignContext[]>
}

export type ContextFieldLoader = {
  canHandle(field: FieldContextInput, expectedType: ClearSignContextType): boolean
  loadField(field: FieldContextInput): Promise<ClearSignContext>
}

/** Names a key of the services, and what it signs. */
export type SigningKey = { keyId: string; keyUsage: string }

/** Nothing when the certificate cannot be had. */
export type CertificateLoader = (
  key: SigningKey & { targetDevice: string },
) => Promise<Certificate | undefined>

/** What the loaders of one module share. */
export type LoaderTools = {
  config: SigningServicesConfig
  ask: AskService
  loadCertificate: CertificateLoader
}

type LoaderDefinition<Input> = {
  /** Tags its log lines. */
  name: string
  /** It takes part when all of these are wanted. */
  types: readonly ClearSignContextType[]
  input: z.ZodType<Input>
  load(input: Input, logger: Logger): Promise<ClearSignContext[]>
}

export function defineContextLoader<Input>(definition: LoaderDefinition<Input>): ContextLoader {
  const { name, types, input: schema } = definition
  const logger = createLogger(['ContextModule', name])
  return {
    canHandle: (input, expectedTypes) =>
      types.every(type => expectedTypes.includes(type)) && schema.safeParse(input).success,
    async load(input) {
      const result = await definition.load(schema.parse(input), logger).catch(toErrorContexts)
      logger.debug('load result', { data: { result } })
      return result
    },
  }
}

type FieldLoaderDefinition<Field> = {
  type: ClearSignContextType
  field: z.ZodType<Field>
  load(field: Field): Promise<ClearSignContext>
}

export function defineFieldLoader<Field>({
  type,
  field: schema,
  load,
}: FieldLoaderDefinition<Field>): ContextFieldLoader {
  return {
    canHandle: (field, expectedType) => expectedType === type && schema.safeParse(field).success,
    loadField: async field => load(schema.parse(field)).catch(toErrorContext),
  }
}

export function toErrorContext(error: unknown): ClearSignContext {
  return { type: 'ERROR', error: toError(error) }
}

const toErrorContexts = (error: unknown) => [toErrorContext(error)]

// What the inputs of loaders have in common.

export const hexSchema = z.string().refine(isHexaString)
export const filledHexSchema = hexSchema.refine(text => text !== '0x')
export const deviceModelSchema = z.enum(DEVICE_MODEL_IDS)
/** The smallest model cannot take every kind of descriptor. */
export const ableDeviceModelSchema = deviceModelSchema.exclude(['pelloA'])
