import { type CSSProperties, type MouseEventHandler, memo, type ReactNode, useId } from 'react'
import { styled } from 'styled-components'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import type { FieldProblem } from '../../older/form/input-field.tsx'
import { focusOutline } from '../../older/kit/elements/focus-outline.ts'
import { StrokeIcons } from '../../older/kit/icons/stroke-icons.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { AvatarSquare, ValidatorIconContainer } from './validator-icon.tsx'
import { VoteInput } from './vote-input.tsx'

export type ValidatorRowProps<Validator extends { address: string }> = {
  validator: Validator
  /** The avatar. */
  icon?: ReactNode
  title: ReactNode
  subtitle?: ReactNode
  sideInfo?: ReactNode
  /** What the user gives to this validator, in the smallest unit. */
  value?: number | undefined
  unit: Unit
  /** Shows the vote input; the votes are decimal text in the smallest unit. */
  onUpdateVote?: ((address: string, votes: string) => void) | undefined
  /** Opens a page about the validator. Without one, there is no link. */
  onExternalLink?: ((address: string) => void) | undefined
  /** What can still be added to this validator. */
  maxAvailable?: number | undefined
  notEnoughVotes?: FieldProblem
  /** A row that holds votes stays usable, so that they can be taken back. */
  disabled?: boolean | undefined
  onClick?: ((validator: Validator) => void) | undefined
  /** Takes the place of adding all that is available. */
  onMax?: MouseEventHandler | undefined
  shouldRenderMax?: boolean | undefined
  disableHover?: boolean | undefined
  style?: CSSProperties | undefined
  className?: string | undefined
}

/** A validator in the lists of staking, delegation and voting. */
export const ValidatorRow = memo(Row) as typeof Row

function Row<Validator extends { address: string }>(props: ValidatorRowProps<Validator>) {
  const { validator, icon, title, subtitle, sideInfo, value, unit, onUpdateVote, ...rest } = props
  const { onExternalLink, maxAvailable = 0, notEnoughVotes, disabled, onClick, ...more } = rest
  const { onMax, shouldRenderMax, disableHover, ...row } = more
  const { t } = useTranslation()
  const { address } = validator
  const titleId = useId()
  const isActive = Boolean(value)

  const addAvailable = () =>
    onUpdateVote?.(address, new BigNumber(value || 0).plus(maxAvailable).toFixed())

  return (
    <Frame
      {...getClickableProps({ onClick: () => onClick?.(validator) })}
      role="group"
      aria-labelledby={titleId}
      {...row}
      $isActive={isActive}
      $hovers={!disableHover}
    >
      {icon}
      <ValidatorRowInfo>
        <ValidatorRowTitle>
          <Text id={titleId}>{title}</Text>
          {onExternalLink && (
            <PageLink
              {...getClickableProps({
                onClick(event) {
                  event.stopPropagation()
                  onExternalLink(address)
                },
              })}
              role="link"
              aria-label={t('validatorRow.openPage')}
            >
              <StrokeIcons.ExternalLink size="S" />
            </PageLink>
          )}
        </ValidatorRowTitle>
        <Subtitle>{subtitle}</Subtitle>
      </ValidatorRowInfo>
      <ValidatorRowSideInfo data-testid={namedTestId('validator-row', address)}>
        {sideInfo}
      </ValidatorRowSideInfo>
      {onUpdateVote && (
        <VoteInput
          votes={value ?? 0}
          unit={unit}
          onChange={votes => onUpdateVote(address, votes)}
          error={typeof value === 'number' && notEnoughVotes}
          disabled={disabled}
          isRowDisabled={Boolean(disabled) && !isActive}
          onMax={shouldRenderMax ? (onMax ?? addAvailable) : undefined}
        />
      )}
    </Frame>
  )
}

/** The middle column. */
export const ValidatorRowInfo = styled(Box)`
  flex: 1;
  margin-left: ${({ theme }) => theme.space[2]}px;
`

export const ValidatorRowTitle = styled(Box)`
  flex-direction: row;
  align-items: center;
  color: ${({ theme }) => theme.colors.neutral.c100};
  font-size: 13px;
  font-weight: 600;

  ${Text} {
    display: block;
    flex: 0 1 auto;
    overflow: hidden;
    white-space: nowrap;
    text-overflow: ellipsis;
  }
`

const PageLink = styled(AvatarSquare)`
  color: ${({ theme }) => theme.colors.neutral.c70};
  cursor: pointer;
  ${focusOutline}

  &:hover {
    color: ${({ theme }) => theme.colors.primary.c80};
  }
`

/** The column of figures. */
export const ValidatorRowSideInfo = Box

const Subtitle = styled(Box)`
  flex-direction: row;
  color: ${({ theme }) => theme.colors.neutral.c70};
  font-size: 11px;
  font-weight: 500;
  line-height: 14px;
`

const Frame = styled(Box)<{ $isActive: boolean; $hovers: boolean }>`
  position: relative;
  flex: 0 0 56px;
  flex-direction: row;
  align-items: center;
  margin-bottom: ${({ theme }) => theme.space[2]}px;
  padding: ${({ theme }) => theme.space[2]}px;
  border: 1px solid
    ${({ theme, $isActive }) => ($isActive ? theme.colors.primary.c80 : theme.colors.neutral.c40)};
  border-radius: 4px;
  overflow: visible;
  cursor: pointer;
  ${focusOutline}

  /* Lists cut off what lies outside. */
  &:focus-visible {
    outline-offset: -2px;
  }

  ${({ theme, $hovers }) => $hovers && `&:hover { border-color: ${theme.colors.primary.c80}; }`}

  ${({ theme, $isActive }) =>
    $isActive &&
    `&::before {
      content: '';
      position: absolute;
      inset: 0 auto 0 0;
      width: 4px;
      background: ${theme.colors.primary.c80};
    }`}

  && ${ValidatorIconContainer} {
    color: inherit;
  }
`
