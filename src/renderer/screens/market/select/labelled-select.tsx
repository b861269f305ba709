import Select, {
  type GroupBase,
  mergeStyles,
  type Props as SelectProps,
  type StylesConfig,
  type ValueContainerProps,
} from 'react-select'
import { styled } from 'styled-components'
import { ChevronDown } from '#design/norva/icons/icon-set.tsx'
import {
  UiSelectOption,
  UiSelectValueContainer,
  uiSelectCaretStyles,
  uiSelectOptionStyles,
  uiSelectValueContainerStyles,
} from '#design/older/kit/elements/ui-select-parts.tsx'
import type { UiTheme } from '#design/older/kit/theme/theme.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'

type Styles<Option> = StylesConfig<Option, false, GroupBase<Option>>

type LineSelectProps<Option> = Omit<
  SelectProps<Option, false, GroupBase<Option>>,
  'components' | 'styles' | 'isSearchable' | 'placeholder'
> & { label: string }

export type LabelledSelectProps<Option> = LineSelectProps<Option> & { searchable?: boolean }

/** A choice on one line: "Currency USD ⌄". */
export const LabelledSelect = <Option,>({
  searchable = false,
  ...select
}: LabelledSelectProps<Option>) => (
  <LineSelect {...select} isSearchable={searchable} look={looks.muted} />
)

export type InlineSelectProps<Option> = LineSelectProps<Option> & {
  /** Laid over its own. */
  styles?: Styles<Option>
}

/** The same with a label that reads like the text around it. */
export const InlineSelect = <Option,>(select: InlineSelectProps<Option>) => (
  <LineSelect {...select} isSearchable={false} look={looks.plain} />
)

const looks = {
  muted: { color: 'c70', weight: 400, chevron: 12, menuWidth: 100 },
  plain: { color: 'c100', weight: 500, chevron: 20, menuWidth: 200 },
} as const
type Look = (typeof looks)[keyof typeof looks]

type OwnProps<Option> = LineSelectProps<Option> & {
  isSearchable: boolean
  look: Look
  styles?: Styles<Option>
}

function LineSelect<Option>({ styles = {}, ...select }: OwnProps<Option>) {
  const ownStyles = createStyles<Option>(useTheme(), select.look)
  return (
    <Select<Option, false>
      aria-label={select.label}
      {...select}
      placeholder={null}
      components={{ ValueContainer: Line, Option: UiSelectOption, IndicatorsContainer: () => null }}
      styles={mergeStyles(ownStyles, styles)}
    />
  )
}

const Line = <Option,>(props: ValueContainerProps<Option, false, GroupBase<Option>>) => (
  <UiSelectValueContainer {...props} render={drawLine} />
)

function drawLine<Option>({
  children,
  selectProps,
}: ValueContainerProps<Option, false, GroupBase<Option>>) {
  const { label, look, menuIsOpen } = selectProps as typeof selectProps & OwnProps<Option>
  return (
    <>
      <Label $look={look}>{label}</Label>
      <Value>{children}</Value>
      <ChevronDown size={look.chevron} className={menuIsOpen ? 'rotate-180' : ''} />
    </>
  )
}

const Label = styled.span<{ $look: Look }>`
  margin-right: 8px;
  color: ${({ theme, $look }) => theme.colors.neutral[$look.color]};
  font-weight: ${({ $look }) => $look.weight};
  white-space: nowrap;
`

/** What is typed stands in the place of the value. */
const Value = styled.span`
  display: inline-grid;
  margin-right: 4px;
`

function createStyles<Option>({ colors }: UiTheme, { menuWidth }: Look): Styles<Option> {
  const text = { margin: 0, color: colors.neutral.c100 }
  return {
    control: (_, { isFocused }) => ({
      display: 'flex',
      minHeight: 32,
      borderRadius: 4,
      outline: isFocused ? `2px solid ${colors.primary.c80}` : 'none',
      outlineOffset: 4,
      cursor: 'pointer',
    }),
    valueContainer: base => ({ ...uiSelectValueContainerStyles(base), display: 'flex' }),
    singleValue: base => ({ ...base, ...text }),
    input: (base, input) => ({ ...base, ...text, padding: 0, ...uiSelectCaretStyles(input) }),
    menuPortal: base => ({ ...base, zIndex: 120 }),
    menu: base => ({
      ...base,
      right: 0,
      width: 'max-content',
      minWidth: menuWidth,
      border: 'none',
      background: 'none',
      boxShadow: 'none',
    }),
    menuList: base => ({ ...base, borderRadius: 8, background: colors.background.card }),
    option: uiSelectOptionStyles,
  }
}
