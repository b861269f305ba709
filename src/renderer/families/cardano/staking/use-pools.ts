import { useEffect, useMemo, useState } from 'react'
import { switchMap, timer } from 'rxjs'
import { getCardanoConfig } from '#coins/cardano/config.ts'
import { type CardanoPool, getPools } from '#coins/cardano/node/indexer.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { getDefaultExplorerView, getStakePoolExplorerUrl } from '#core/currencies/explorer-views.ts'
import { formatPercent } from '#core/display/number-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'
import type { ValidatorFieldProps } from '#renderer/screens/staking/fields/validator-field.tsx'

/** Pools in one answer. There are thousands. */
const PAGE_SIZE = 50
/** Milliseconds without another letter. */
const PAUSE = 300

type Found = { search: string; pools: CardanoPool[]; pageNo: number; isWhole: boolean }
const nothingYet: Found = { search: '', pools: [], pageNo: 0, isWhole: false }

type Offer = Pick<
  ValidatorFieldProps,
  'validators' | 'isLoading' | 'error' | 'onSearch' | 'onEnd'
> & { choose(validator: ValidatorChoice): void }

/** What the chain's service finds, page by page as the user comes near the end. */
export function usePools({ currency }: Account): Offer {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const [found, setFound] = useState(nothingYet)
  const [wanted, want] = useState({ search: '', pageNo: 1 })
  const [error, setError] = useState<Error>()
  const [chosen, setChosen] = useState<ValidatorChoice>()
  const { search, pageNo } = wanted
  const isCurrent = found.search === search

  useEffect(() => {
    const ask = async () => getPools(getCardanoConfig(currency), search, pageNo, PAGE_SIZE)
    const fail = (thrown: unknown) => setError(toReadingError(thrown))
    const asking = timer(search && pageNo === 1 ? PAUSE : 0)
      .pipe(switchMap(() => askUntilAnswered(ask, fail)))
      .subscribe(({ pools, isLast: isWhole }) => {
        setError(undefined)
        setFound(before => ({
          ...{ search, pageNo, isWhole },
          pools: pageNo === 1 ? pools : [...before.pools, ...pools],
        }))
      })
    return () => asking.unsubscribe()
  }, [currency, search, pageNo])

  const validators = useMemo(() => {
    const view = getDefaultExplorerView(currency)
    const choices = found.pools
      .filter(({ retiredEpoch }) => !retiredEpoch)
      .map(({ poolId, name, ticker, margin, liveStake }) => ({
        address: poolId,
        name: name && ticker ? `${ticker} - ${name}` : name || ticker || poolId,
        note: `${t('cardano.delegation.commission')} ${formatPercent(Number(margin), locale, 0)}`,
        stake: new BigNumber(liveStake),
        url: getStakePoolExplorerUrl(view, poolId),
      }))
    // Another search does not take it back.
    const isListed = choices.some(({ address }) => address === chosen?.address)
    return chosen && !isListed && !found.search ? [chosen, ...choices] : choices
  }, [found, chosen, currency, locale, t])

  return {
    validators,
    isLoading: !error && (!isCurrent || found.pageNo === 0),
    error,
    onSearch: search => want({ search: search.trim(), pageNo: 1 }),
    onEnd:
      isCurrent && !found.isWhole && found.pageNo === pageNo
        ? () => want({ search, pageNo: pageNo + 1 })
        : undefined,
    choose: setChosen,
  }
}
