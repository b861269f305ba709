import { getEnv } from '#core/env/env.ts'
import type { SolanaValidatorInfo } from './validators.ts'

type Place = { voteAccount?: string; avatarUrl?: string; wwwUrl?: string }

const known: Record<string, Omit<SolanaValidatorInfo, 'voteAccount'>> = {
  figment: {
    name: 'Taliso by Figment',
    activeStake: 8_860_644_178_046_828,
    commission: 7,
    totalScore: 6,
    apy: 0.078107,
  },
  bitwise: {
    name: 'Taliso by Bitwise',
    activeStake: 110_738_001_000_098,
    commission: 7,
    totalScore: 7,
    apy: 0.07228,
  },
}

/** Where they are is a setting; one without an address cannot be staked with. */
export function getTalisoValidators(): SolanaValidatorInfo[] {
  const places = getEnv('SOLANA_TALISO_VALIDATORS') as Record<string, Place | undefined>
  return Object.entries(known).flatMap(([name, validator]) => {
    const { voteAccount, avatarUrl, wwwUrl } = places[name] ?? {}
    if (!voteAccount) return []
    return [
      { voteAccount, ...validator, ...(avatarUrl && { avatarUrl }), ...(wwwUrl && { wwwUrl }) },
    ]
  })
}

/** Figment's before Bitwise's. */
export const getTalisoVoteAccounts = (): string[] =>
  getTalisoValidators().map(({ voteAccount }) => voteAccount)

/** Where the directory lacks one of them, what is known of both stands in. */
export function orderTalisoValidatorsFirst(
  validators: SolanaValidatorInfo[],
): SolanaValidatorInfo[] {
  const own = getTalisoValidators()
  const isOwn = ({ voteAccount }: SolanaValidatorInfo) =>
    own.some(validator => validator.voteAccount === voteAccount)
  const listed = own.flatMap(({ voteAccount }) =>
    validators.filter(validator => validator.voteAccount === voteAccount),
  )
  const others = validators.filter(validator => !isOwn(validator))
  return [...(listed.length === own.length ? listed : own), ...others]
}
