import { getTalisoVoteAccounts } from '#coins/solana/staking/maker-validators.ts'
import { getPositionActions, getSortedPositions } from '#coins/solana/staking/positions.ts'
import type { SolanaValidatorInfo } from '#coins/solana/staking/validators.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account } from '#core/model/account.ts'
import { AccountStakeBanner } from '#design/wallet/staking/account-stake-banner.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useSolanaStakesWithMeta, useSolanaValidators } from './use-solana-validators.tsx'

/** Suggests the maker's own validator, to who stakes nothing or pays another one as much or more. */
export default function StakeBanner({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { validators } = useSolanaValidators(account)
  const stakes = useSolanaStakesWithMeta(account)
  const { enabled, params } = useFeature('stakeAccountBanner')
  const own = validators.find(({ voteAccount }) => getTalisoVoteAccounts().includes(voteAccount))
  const costly = own && findCostlyStake(account, validators, own)
  const url = useLocalizedWebsiteUrl(getPageUrl(costly ? 'solanaStaking' : 'talisoValidator'))

  const isAllowed = params?.solana?.[costly ? 'redelegate' : 'delegate'] ?? false
  if (!own || !enabled || !isAllowed || (!costly && isAccountEmpty(account))) return null

  function goOn() {
    void track('button_clicked2', {
      delegation: 'stake',
      page: 'Page Account',
      button: 'delegate',
      redelegate: !!costly,
      currency: 'SOLANA',
    })
    const stakeWithMeta = stakes.find(({ stake }) => stake.positionId === costly)
    dispatch(
      costly && stakeWithMeta
        ? openModal('MODAL_SOLANA_DELEGATION_DEACTIVATE', { account, stakeWithMeta })
        : openModal('MODAL_SOLANA_DELEGATE', { account }),
    )
  }

  const texts = `account.banner.${costly ? 'redelegation' : 'delegation'}`
  const values = { asset: account.currency.ticker, commission: own.commission || 1 }
  return (
    <AccountStakeBanner
      display
      title={t(costly ? `${texts}.solana.title` : `${texts}.title`)}
      description={t(costly ? `${texts}.solana.description` : `${texts}.description`, values)}
      cta={t(`${texts}.cta`)}
      linkText={t(`${texts}.linkText`)}
      linkUrl={url}
      onClick={goOn}
    />
  )
}

/** The stake account whose validator keeps the most, if that is not less than the own one keeps. */
export function findCostlyStake(
  { stakingResources }: Account,
  validators: SolanaValidatorInfo[],
  own: SolanaValidatorInfo,
): string | undefined {
  let found: string | undefined
  let { commission: highest } = own
  for (const position of getSortedPositions(stakingResources)) {
    const { validatorAddress } = position
    const validator = validators.find(({ voteAccount }) => voteAccount === validatorAddress)
    if (!validator || getTalisoVoteAccounts().includes(validatorAddress)) continue
    if (!getPositionActions(position).includes('deactivate')) continue
    if (validator.commission < highest) continue
    highest = validator.commission
    found = position.positionId
  }
  return found
}
