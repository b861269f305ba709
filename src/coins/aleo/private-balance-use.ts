let isInUse = false

/** Whoever has no private balance is not asked from which one to send. */
export function setPrivateAleoInUse(isUsed: boolean): void {
  isInUse = isUsed
}

export const isPrivateAleoInUse = () => isInUse
