import { z } from 'zod'

/** Apart from what makes them: each start reads them, and few need new ones. */
export const memberCredentialsSchema = z.strictObject({
  pubkey: z.string().regex(/^[0-9a-f]{66}$/),
  privatekey: z.string().regex(/^[0-9a-f]{64}$/),
})

/** The key pair by which the members of a key ring know this installation. */
export type MemberCredentials = z.infer<typeof memberCredentialsSchema>
