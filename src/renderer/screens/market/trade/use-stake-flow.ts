import { useLocation } from 'react-router'
import { useStakeNavigation } from '#renderer/shell/stake-programs/use-stake-navigation.ts'
import { useAccountChoice } from './use-account-choice.ts'

/** Gives a function that stakes one of some currencies, from an account that the user has or adds. */
export function useStakeFlow(source: string): (currencyIds: string[]) => void {
  const { pathname: returnTo } = useLocation()
  const chooseAccount = useAccountChoice()
  const { navigateToStakeForAccount } = useStakeNavigation()
  return currencyIds =>
    chooseAccount({
      currencyIds,
      useCase: 'stake',
      source,
      needsAccount: true,
      onAccount(account, parentAccount) {
        if (account) navigateToStakeForAccount(account, parentAccount, { returnTo, source })
      },
    })
}
