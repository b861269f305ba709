/** What an embedded app for perpetual contracts asks an account for. */
export const PERPETUALS_FLOW = {
  /** From the time before there were several. */
  legacy: 'perpetuals',
  receive: 'perpetuals:receive',
  fund: 'perpetuals:fund',
  withdraw: 'perpetuals:withdraw',
  withdrawFrom: 'perpetuals:withdrawFrom',
} as const
export type PerpetualsFlow = (typeof PERPETUALS_FLOW)[keyof typeof PERPETUALS_FLOW]

export function parsePerpsFlow(text: string | undefined): PerpetualsFlow | undefined {
  const known = Object.values(PERPETUALS_FLOW).find(flow => flow === text)
  if (known) return known
  return text?.split(':')[0] === PERPETUALS_FLOW.legacy ? PERPETUALS_FLOW.legacy : undefined
}
