import type { ReactNode } from 'react'
import {
  type CSSObjectWithLabel,
  components,
  type GroupBase,
  type OptionProps,
  type ValueContainerProps,
} from 'react-select'
import { css, type RuleSet, styled } from 'styled-components'
import { UiText } from './ui-text.ts'

type Rendered<Props> = Props & {
  /** What stands in the part, in place of its own content. */
  render?: ((props: Props) => ReactNode) | undefined
}

/** An option of the select control. It needs `uiSelectOptionStyles`. */
export function UiSelectOption<Option, IsMulti extends boolean, Group extends GroupBase<Option>>(
  props: Rendered<OptionProps<Option, IsMulti, Group>>,
) {
  const { render, ...option } = props
  const { isSelected, isDisabled, isFocused } = option
  const state = isSelected ? 'selected' : isDisabled ? 'disabled' : 'enabled'
  return (
    <OptionRow
      as="div"
      variant="paragraph"
      fontWeight="semiBold"
      borderRadius={1}
      $rules={optionColors[state]}
      $isDisabled={isDisabled}
      className={isFocused ? 'focused' : undefined}
    >
      <components.Option {...option}>{render ? render(option) : option.children}</components.Option>
    </OptionRow>
  )
}

/** Leaves the look of an option to `UiSelectOption`. */
export const uiSelectOptionStyles = (base: CSSObjectWithLabel): CSSObjectWithLabel => ({
  ...base,
  display: 'flex',
  alignItems: 'center',
  padding: 0,
  cursor: 'inherit',
  background: 'transparent',
  color: 'inherit',
  boxShadow: 'none',
  border: 'none',
  ':active': undefined,
})

/** Over the chosen value there is no text cursor: it would cross the first letter. */
export const uiSelectCaretStyles = (input: { hasValue: boolean; value?: unknown }) =>
  input.hasValue && !input.value ? { caretColor: 'transparent' } : {}

/** The chosen value in the select control. It needs `uiSelectValueContainerStyles`. */
export function UiSelectValueContainer<
  Option,
  IsMulti extends boolean,
  Group extends GroupBase<Option>,
>(props: Rendered<ValueContainerProps<Option, IsMulti, Group>>) {
  const { render, ...container } = props
  return (
    <components.ValueContainer {...container}>
      <UiText
        as="div"
        variant="paragraph"
        color={container.isDisabled ? 'neutral.c60' : 'neutral.c100'}
        display="inherit"
        alignItems="center"
      >
        {render ? render(container) : container.children}
      </UiText>
    </components.ValueContainer>
  )
}

export const uiSelectValueContainerStyles = (base: CSSObjectWithLabel): CSSObjectWithLabel => ({
  ...base,
  padding: 0,
})

const optionColors: Record<'selected' | 'disabled' | 'enabled', RuleSet> = {
  selected: css`
    color: ${({ theme }) => theme.colors.primary.c90};
    background: ${({ theme }) => theme.colors.primary.c20};
  `,
  disabled: css`
    color: ${({ theme }) => theme.colors.neutral.c50};

    &.focused:not(:active) {
      background: ${({ theme }) => theme.colors.neutral.c20};
    }
  `,
  enabled: css`
    color: ${({ theme }) => theme.colors.neutral.c80};

    &:hover,
    &.focused {
      color: ${({ theme }) => theme.colors.neutral.c100};
      background: ${({ theme }) => theme.colors.primary.c10};
    }

    &:active {
      color: ${({ theme }) => theme.colors.neutral.c100};
      background: ${({ theme }) => theme.colors.primary.c30};
    }
  `,
}

const OptionRow = styled(UiText)<{ $rules: RuleSet; $isDisabled: boolean }>`
  display: flex;
  height: 48px;
  cursor: ${({ $isDisabled }) => ($isDisabled ? 'default' : 'pointer')};
  ${({ $rules }) => $rules}

  /* The control's own element takes the clicks, so it fills the row. */
  && > * {
    padding: 0 ${({ theme }) => theme.space[5]}px;
    border-radius: inherit;
  }
`
