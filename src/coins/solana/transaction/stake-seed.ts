/** 32 characters, which is as long as a seed can be. Each gives a stake account of its own. */
export function newStakeAccountSeed(): string {
  return `stake:${crypto.randomUUID().replaceAll('-', '').slice(0, 26)}`
}
