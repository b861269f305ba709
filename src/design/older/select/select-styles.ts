import type { GroupBase, StylesConfig } from 'react-select'
import { focusColor } from '../kit/elements/focus-outline.ts'
import { uiSelectCaretStyles } from '../kit/elements/ui-select-parts.tsx'
import type { UiTheme } from '../kit/theme/theme.ts'

type Look = { small: boolean; status: 'error' | 'warning' | undefined }

/** The select control draws itself, so it takes its look as style records: that of a text field. */
export function createSelectStyles<Option, IsMulti extends boolean>(
  { colors, radii }: UiTheme,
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
      minHeight: small ? 34 : 48,
      borderColor: problemColor ?? (isFocused ? focusColor : colors.lightFog),
      borderRadius: radii[1],
      outline: isFocused ? `1px solid ${problemColor ?? focusColor}` : 'none',
      background: isDisabled ? colors.neutral.c20 : colors.background.card,
      boxShadow: 'none',
      cursor: 'pointer',
      ':hover': {
        borderColor: problemColor ?? (isFocused ? focusColor : colors.neutral.c50),
      },
    }),
    valueContainer: base => ({ ...base, padding: small ? '0 0 0 10px' : '0 0 0 16px' }),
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
      border: `1px solid ${colors.neutral.c40}`,
      borderRadius: radii[1],
      background: colors.background.card,
      boxShadow: '0 4px 16px rgba(0, 0, 0, 0.16)',
      font: '500 14px Inter, Arial',
    }),
    menuList: base => ({ ...base, padding: 4 }),
    noOptionsMessage: base => ({ ...base, padding: 12, color: colors.neutral.c70 }),
    option: (base, { isFocused, isDisabled }) => ({
      ...base,
      padding: small ? '8px 6px 8px 10px' : '10px 8px 10px 12px',
      borderRadius: 4,
      background: isFocused && !isDisabled ? colors.neutral.c30 : 'transparent',
      color: isDisabled ? colors.neutral.c60 : colors.neutral.c100,
      cursor: isDisabled ? 'default' : 'pointer',
      ':active': { background: isDisabled ? 'transparent' : colors.neutral.c40 },
    }),
  }
}
