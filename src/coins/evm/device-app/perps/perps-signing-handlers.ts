import { hexToBytes, isHex } from 'viem'
import { z } from 'zod'
import type { Account } from '#core/model/account.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import { PERPS_APP, type PerpsSignature, signPerpsActions } from './perps-signer.ts'

const hex = z
  .string()
  .refine(text => isHex(text))
  .transform(text => hexToBytes(text))

/** An embedded app asks for it, so nothing is taken on trust. */
const requestSchema = z.object({
  address: z.string(),
  certificate: z.object({ keyUsageNumber: z.int().min(0).max(255), payload: hex }),
  signedMetadata: hex.refine(({ length }) => length <= 253),
  actions: z
    .array(
      z.object({
        a: z.int().nonnegative(),
        b: z.boolean(),
        p: z.string(),
        s: z.string(),
        r: z.boolean(),
        t: z.union([
          z.object({ limit: z.object({ tif: z.string() }) }),
          z.object({
            trigger: z.object({
              isMarket: z.boolean(),
              triggerPx: z.string(),
              tpsl: z.enum(['tp', 'sl']),
            }),
          }),
        ]),
        c: z.string().optional(),
      }),
    )
    .min(1)
    .max(100),
})

type Options = {
  accounts: readonly Account[]
  /** Shows the user how to open the app, then lends its session to the job. */
  signOnDevice(
    appName: string,
    job: (session: KitSession) => Promise<PerpsSignature[]>,
  ): Promise<PerpsSignature[]>
}
type Handler = (request: { params?: unknown }) => Promise<{ signatures: PerpsSignature[] }>

/** What the embedded app of the perpetual exchange may ask of the wallet, beside the usual methods. */
export function perpsSigningHandlers({ accounts, signOnDevice }: Options): Record<string, Handler> {
  return {
    async 'custom.perps.signActions'({ params }) {
      const { address, ...request } = requestSchema.parse(params)
      const owner = accounts.find(
        ({ freshAddress }) => freshAddress.toLowerCase() === address.toLowerCase(),
      )
      if (!owner) throw new Error(`No account has the address ${address}`)
      const derivationPath = owner.freshAddressPath
      const signatures = await signOnDevice(PERPS_APP, session =>
        signPerpsActions(session, { ...request, derivationPath }),
      )
      return { signatures }
    },
  }
}
