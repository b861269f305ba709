type Ordered = { order?: number | undefined; created?: Date | null | undefined }

/** As the campaigns number them; those without a number follow, the newest first. */
export function compareContentCards(a: Ordered, b: Ordered): number {
  const byOrder = (a.order ?? Infinity) - (b.order ?? Infinity)
  return byOrder || (b.created?.getTime() ?? 0) - (a.created?.getTime() ?? 0)
}
