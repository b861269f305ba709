let isEnabled = false

/** Whether the send screens offer a private balance. */
export function setZcashShieldedEnabled(enabled: boolean): void {
  isEnabled = enabled
}

export const isZcashShieldedEnabled = () => isEnabled
