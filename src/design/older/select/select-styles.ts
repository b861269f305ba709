import type { GroupBase, StylesConfig } from 'react-select'
import { focusColor } from '../kit/elements/focus-outline.ts'
import { uiSelectCaretStyles } from '../kit/elements/ui-select-parts.tsx'
import type { UiTheme } from '../kit/theme/theme.ts'

type Look = { small: boolean; status: 'error' | 'warning' | undefined }

/** The select control draws itself, so it takes its look as style records: that of `norva/menus/select`. */
export function createSelectStyles<Option, IsMulti extends boolean>(
  { colors }: UiTheme,
  { small, status }: Look,
): StylesConfig<Option, IsMulti, GroupBase<Option>> {
  const problemColor = status && { error: colors.alertRed, warning: colors.orange }[status]
  const text = { margin: 0, color: colors.neutral.c100 }
  const faint = { ...text, color: colors.neutral.c60 }
  const indicator = { color: colors.neutral.c70, ':hover': { color: colors.neutral.c100 } }
  return {
    container: base => ({ ...base, font: '500 14px Inter, Arial' }),
    control: (base, { isFocused, isDisabled }) => ({
      ...base,
      minHeight: small ? 40 : 48,
      border: 'none',
      borderRadius: 8,
      outline: isFocused || problemColor ? `2px solid ${problemColor ?? focusColor}` : 'none',
      background: `var(--background-${isDisabled ? 'disabled' : 'muted'})`,
      boxShadow: 'none',
      cursor: 'pointer',
      ':hover': { background: `var(--background-${isDisabled ? 'disabled' : 'muted-hover'})` },
    }),
    valueContainer: base => ({ ...base, padding: small ? '0 0 0 12px' : '0 0 0 16px' }),
    singleValue: (base, { isDisabled }) => ({ ...base, ...(isDisabled ? faint : text) }),
    input: (base, input) => ({ ...base, ...text, padding: 0, ...uiSelectCaretStyles(input) }),
    placeholder: base => ({
      ...base,
      ...faint,
      overflow: 'hidden',
      whiteSpace: 'nowrap',
      textOverflow: 'ellipsis',
    }),
    multiValue: base => ({ ...base, borderRadius: 4, background: colors.neutral.c30 }),
    multiValueLabel: base => ({ ...base, color: colors.neutral.c100 }),
    multiValueRemove: base => ({
      ...base,
      ':hover': { background: colors.neutral.c40, color: colors.neutral.c100 },
    }),
    indicatorSeparator: () => ({ display: 'none' }),
    clearIndicator: base => ({ ...base, padding: 0, ...indicator }),
    dropdownIndicator: base => ({
      ...base,
      padding: small ? '0 8px' : '0 14px 0 8px',
      ...indicator,
    }),
    menuPortal: base => ({ ...base, zIndex: 120 }),
    menu: base => ({
      ...base,
      overflow: 'hidden',
      margin: '4px 0',
      border: '1px solid var(--border-muted-subtle)',
      borderRadius: 12,
      background: 'var(--background-canvas-sheet)',
      boxShadow: '0 4px 16px rgba(0, 0, 0, 0.16)',
      font: '500 14px Inter, Arial',
    }),
    menuList: base => ({ ...base, padding: 4 }),
    noOptionsMessage: base => ({ ...base, padding: 12, color: colors.neutral.c70 }),
    option: (base, { isFocused, isDisabled }) => ({
      ...base,
      padding: small ? '8px 6px 8px 10px' : '10px 8px 10px 12px',
      borderRadius: 8,
      background: isFocused && !isDisabled ? colors.neutral.c30 : 'transparent',
      color: isDisabled ? colors.neutral.c60 : colors.neutral.c100,
      cursor: isDisabled ? 'default' : 'pointer',
      ':active': { background: isDisabled ? 'transparent' : colors.neutral.c40 },
    }),
  }
}
