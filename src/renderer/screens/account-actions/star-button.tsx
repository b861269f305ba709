import { type MouseEvent, useState } from 'react'
import { css, keyframes, styled } from 'styled-components'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isStarredAccountSelector, setAccountStarred } from '#core/wallet-state/starred-accounts.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import { useAccountsOrderRefresh } from '#renderer/shell/store/accounts/account-order.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

export function useStar(accountId: string) {
  const dispatch = useAppDispatch()
  const refreshOrder = useAccountsOrderRefresh()
  const isStarred = useAppSelector(state =>
    isStarredAccountSelector(walletStateSelector(state), { accountId }),
  )
  function toggleStar() {
    void track(isStarred ? 'Account Unstar' : 'Account Star')
    dispatch(setAccountStarred(accountId, !isStarred))
    refreshOrder()
  }
  return { isStarred, toggleStar }
}

type Props = {
  accountId: string
  /** A frame, filled with the colour of the star. */
  yellow?: boolean | undefined
  rounded?: boolean | undefined
}

/** Puts the account before the others. The keyboard does it through the account's menu. */
export function StarButton({ accountId, yellow, rounded }: Props) {
  const { t } = useTranslation()
  const { isStarred, toggleStar } = useStar(accountId)
  const [isNew, setNew] = useState(false)
  const Icon = isStarred ? StarFill : Star

  function click(event: MouseEvent) {
    event.stopPropagation()
    setNew(!isStarred)
    toggleStar()
  }
  return (
    <Frame
      type="button"
      tabIndex={-1}
      aria-pressed={isStarred}
      aria-label={t('accounts.star')}
      $isFramed={yellow}
      $isRound={rounded}
      $isNew={isNew}
      onClick={click}
    >
      <Icon size={16} />
    </Frame>
  )
}

const pop = keyframes`
  from { transform: scale(0.4) rotate(-72deg); }
  50% { transform: scale(1.3); }
`

type FrameLook = {
  $isFramed: boolean | undefined
  $isRound: boolean | undefined
  $isNew: boolean
}

const Frame = styled.button<FrameLook>`
  display: inline-flex;
  align-items: center;
  justify-content: center;
  flex-shrink: 0;
  width: ${({ $isRound }) => ($isRound ? 40 : 34)}px;
  height: ${({ $isRound }) => ($isRound ? 40 : 34)}px;
  border: ${({ theme, $isFramed }) => ($isFramed ? `1px solid ${theme.colors.neutral.c60}` : 0)};
  border-radius: ${({ $isRound }) => ($isRound ? '50%' : '4px')};
  color: ${({ theme }) => theme.colors.neutral.c70};
  cursor: pointer;

  &[aria-pressed="true"] {
    ${({ theme, $isFramed }) =>
      $isFramed
        ? `border-color: transparent; background: ${theme.colors.warning.c50}; color: ${theme.colors.neutral.c00};`
        : `color: ${theme.colors.warning.c50};`}

    svg {
      ${({ $isNew }) =>
        $isNew &&
        css`
          animation: ${pop} 0.8s;
        `}
    }
  }
`
