/** The password after each round of the crash test: none after each third, a new one otherwise. */
export function passwordAfter(round: number): string {
  return round % 3 === 0 ? '' : `password ${round}`
}
