import { z } from 'zod'
import { NonEmptyTrimmedString } from '#core/currencies/currency-id.ts'

const trimmed = z.string().trim()
/** By language code. */
const texts = z.record(z.string(), z.string())
const filledTexts = z.record(z.string(), NonEmptyTrimmedString)

/** Describes an embedded app: where it is, what it may do and how the catalogue shows it. */
const describeManifest = (object: typeof z.object) =>
  object({
    id: NonEmptyTrimmedString,
    author: z.string().optional(),
    private: z.boolean().optional(),
    cacheBustingId: z.number().optional(),
    nocache: z.boolean().optional(),
    name: NonEmptyTrimmedString,
    /** The page that is loaded. */
    url: NonEmptyTrimmedString,
    /** Of apps that reach the wallet as a provider of an EVM chain. */
    dapp: object({
      provider: z.literal('evm'),
      networks: z.array(
        object({
          currency: z.string().min(1),
          chainID: z.number(),
          nodeURL: z.string().optional(),
        }),
      ),
      /** The device app that signs. */
      pelloApp: z.string().min(1),
      dependencies: z.array(z.string()).optional(),
    }).optional(),
    homepageUrl: NonEmptyTrimmedString,
    supportUrl: z.string().optional(),
    icon: z.string().nullable().optional(),
    platforms: z.array(z.enum(['ios', 'android', 'desktop'])).min(1),
    /** The versions of the wallet API that it speaks, as a range. */
    apiVersion: NonEmptyTrimmedString,
    manifestVersion: NonEmptyTrimmedString,
    branch: z.enum(['stable', 'experimental', 'soon', 'debug']),
    /** The wallet API's methods that it may call. */
    permissions: z.array(trimmed).optional(),
    /** Where it may go, as `webviewGuard` reads them. */
    domains: z.array(trimmed).min(1),
    categories: z.array(trimmed).min(1),
    /** Ids of coins and tokens, and patterns such as "ethereum/**"; "*" for all. */
    currencies: z.union([z.literal('*'), z.array(trimmed).min(1)]),
    visibility: z.enum(['complete', 'searchable', 'deep']),
    highlight: z.boolean().optional(),
    /** Those that it may read. */
    featureFlags: z.union([z.literal('*'), z.array(trimmed)]).optional(),
    content: object({
      cta: texts.optional(),
      subtitle: texts.optional(),
      shortDescription: filledTexts,
      description: filledTexts,
    }),
    /** `dappUrl` takes the place of `url`. */
    params: z.record(z.string(), z.unknown()).optional(),
    /** Ids of the stores that it may use besides its own. */
    storage: z.array(trimmed).optional(),
  })

// Made when they are first used: they would delay the start.

/** For what developers write: a member with a slip in its name is an error. */
export const kovaAppManifestSchema = z.lazy(() =>
  describeManifest(z.strictObject as typeof z.object),
)

/** For the catalogue, which may be newer than the wallet: members that it does not know are left out. */
export const listedManifestSchema = z.lazy(() => describeManifest(z.object))

export type KovaAppManifest = z.infer<typeof kovaAppManifestSchema>
