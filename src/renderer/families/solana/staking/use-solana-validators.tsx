import { getTalisoVoteAccounts } from '#coins/solana/staking/maker-validators.ts'
import { getSortedPositions } from '#coins/solana/staking/positions.ts'
import { loadSolanaValidators, type SolanaValidatorInfo } from '#coins/solana/staking/validators.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { localizeUrl } from '#core/browser/localized-url.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { TalisoAPI5xx } from '#core/network/network-errors.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'
import { drawValidatorPicture } from '#renderer/screens/staking/fields/validator-picture.tsx'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import type { SolanaStakeWithMeta } from '../modals.ts'

/** By currency: a screen that opens again starts with the last list. */
const lastLists = new Map<string, SolanaValidatorInfo[]>()

/** While the directory refuses, a list holds only the maker's. */
const isWhole = (validators: SolanaValidatorInfo[]): boolean => {
  const own = getTalisoVoteAccounts()
  return validators.some(({ voteAccount }) => !own.includes(voteAccount))
}

export function useSolanaValidators({ currency: { id } }: Account) {
  const load = async () => {
    const validators = await loadSolanaValidators(id)
    if (isWhole(validators)) lastLists.set(id, validators)
    return lastLists.get(id) ?? validators
  }
  const findFailure = (validators: SolanaValidatorInfo[]) =>
    isWhole(validators) ? undefined : new TalisoAPI5xx()
  const { value, isLoading, error } = useLoaded(id, load, findFailure)
  const validators = value ?? lastLists.get(id) ?? []
  const isEmpty = validators.length === 0
  return { validators, isLoading: isLoading && isEmpty, error: isEmpty ? error : undefined }
}

export function useValidatorChoices(account: Account) {
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  const localize = useLocalize()
  const { validators, ...state } = useSolanaValidators(account)
  const choices = validators.map(
    ({ voteAccount, name, avatarUrl, wwwUrl, activeStake, apy, commission }): ValidatorChoice => ({
      address: voteAccount,
      name,
      icon: validatorIcon({ name, img: avatarUrl }),
      note: apy
        ? t('solana.delegation.netApy', { percent: writePercent(apy * 100) })
        : t('solana.delegation.commission', { percent: writePercent(commission, 0) }),
      stake: new BigNumber(activeStake),
      ...(wwwUrl && { url: localize(wwwUrl) }),
    }),
  )
  return { ...state, validators: choices, preferred: getTalisoVoteAccounts()[0] }
}

/** The maker's validators have pages on its own site. */
function useLocalize() {
  const language = useAppSelector(languageSelector)
  return (url: string) => localizeUrl(url, language, getMakerSites())
}

/** The account's stakes, the largest first. */
export function useSolanaStakesWithMeta(account: Account): SolanaStakeWithMeta[] {
  const { validators } = useSolanaValidators(account)
  const localize = useLocalize()
  return getSortedPositions(account.stakingResources).map(stake => {
    const { name, avatarUrl, wwwUrl } =
      validators.find(({ voteAccount }) => voteAccount === stake.validatorAddress) ?? {}
    return { stake, meta: { validator: { name, img: avatarUrl, url: wwwUrl && localize(wwwUrl) } } }
  })
}

/** Tells of a validator's address whether a stake with it earns nothing. */
export function useIsIdle(account: Account): (voteAccount: string) => boolean {
  const { validators } = useSolanaValidators(account)
  const isKnown = isWhole(validators)
  return address => isKnown && !validators.some(({ voteAccount }) => voteAccount === address)
}

export const nameValidator = ({ stake, meta }: SolanaStakeWithMeta): string =>
  meta.validator.name ?? (stake.validatorAddress || '-')

export const validatorIcon = ({ name, img }: SolanaStakeWithMeta['meta']['validator']) =>
  drawValidatorPicture(img, name)
