import { z } from 'zod'

/** A unit as services describe it. Contracts keep their decimals in one byte; more would freeze the page. */
export const unitSchema = z.object({
  name: z.string(),
  code: z.string(),
  magnitude: z.number().int().min(0).max(255),
})
