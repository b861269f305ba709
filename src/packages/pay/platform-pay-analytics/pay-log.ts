type PayCardLog = (area: string, message: string, data?: unknown) => void

let log: PayCardLog | undefined

/** From now on, this one hears what the payment card's features have to say. */
export function setPayCardLogger(next: PayCardLog): void {
  log = next
}

/** Goes nowhere before somebody listens. */
export const payCardLog: PayCardLog = (...entry) => log?.(...entry)
