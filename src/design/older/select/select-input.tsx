import { type ReactNode, useId, useMemo, useState } from 'react'
import Select, {
  type ClearIndicatorProps,
  type ContainerProps,
  type Props as ControlProps,
  components,
  type DropdownIndicatorProps,
  type InputProps,
  type MultiValueRemoveProps,
  type SingleValueProps,
} from 'react-select'
import { useTheme } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { FieldMessage, type FieldProblem } from '../form/input-field.tsx'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { SelectOptionRow, type SelectOptionSettings } from '../steps/select-option-row.tsx'
import { createSelectStyles } from './select-styles.ts'

type SelectSettings<Option> = SelectOptionSettings<Option & { label?: ReactNode }> & {
  /** Draws the chosen option; without it the option's label stands there. */
  renderValue?: ((value: { data: Option; isDisabled: boolean }) => ReactNode) | undefined
}

export type SelectInputProps<Option, IsMulti extends boolean = false> = Omit<
  ControlProps<Option, IsMulti>,
  'components' | 'styles' | 'theme' | 'unstyled' | 'classNames'
> &
  SelectSettings<Option> & {
    small?: boolean | undefined
    /** In pixels. */
    width?: number | undefined
    minWidth?: number | undefined
    error?: FieldProblem
    warning?: FieldProblem
  }

/** The desktop's select field. All that the select control knows can be given too. */
export function SelectInput<Option, IsMulti extends boolean = false>(
  props: SelectInputProps<Option, IsMulti>,
) {
  const { small = false, width, minWidth, error, warning, ...control } = props
  const { t } = useTranslation()
  const theme = useTheme()
  const messageId = useId()
  const [layer, setLayer] = useState<HTMLElement>()
  const status = error ? 'error' : warning ? 'warning' : undefined
  const styles = useMemo(
    () => createSelectStyles<Option, IsMulti>(theme, { small, status }),
    [theme, small, status],
  )
  const problem = error || warning
  const hasMessage = problem instanceof Object
  return (
    <div ref={element => setLayer(findLayer(element))} style={{ width: width ?? '100%', minWidth }}>
      <Select
        menuPortalTarget={layer}
        menuPosition={layer ? 'fixed' : 'absolute'}
        menuPlacement="auto"
        placeholder={null}
        noOptionsMessage={() => t('common.selectNoResults')}
        aria-invalid={Boolean(error)}
        aria-errormessage={hasMessage ? messageId : undefined}
        {...control}
        components={parts as ControlProps<Option, IsMulti>['components']}
        styles={styles}
      />
      <FieldMessage id={messageId} status={status} error={hasMessage && problem} />
    </div>
  )
}

/**
 * Where the list can lie over everything and still be clicked: inside the dialog, if there is one.
 * In a dialog that is moved by a transform, fixed positions are off, so the list stays in the field.
 */
function findLayer(field: HTMLElement | null): HTMLElement | undefined {
  const dialog = field?.closest<HTMLElement>('[role=dialog]')
  if (!dialog) return document.body
  const { transform, translate } = getComputedStyle(dialog)
  return transform === 'none' && translate === 'none' ? dialog : undefined
}

function Container<Option, IsMulti extends boolean>(props: ContainerProps<Option, IsMulti>) {
  const { innerProps, selectProps } = props
  const { onKeyDown } = innerProps
  return (
    <components.SelectContainer
      {...props}
      innerProps={{
        ...innerProps,
        onKeyDown(event) {
          // With the list closed, Escape is meant for the layer around the field.
          if (event.key !== 'Escape' || selectProps.menuIsOpen) onKeyDown?.(event)
        },
      }}
    />
  )
}

function Value<Option, IsMulti extends boolean>(props: SingleValueProps<Option, IsMulti>) {
  const { renderValue } = props.selectProps as SelectSettings<Option>
  return (
    <components.SingleValue {...props}>
      {renderValue ? renderValue(props) : props.children}
    </components.SingleValue>
  )
}

/**
 * What is drawn for those who hear the page goes with the focus. Were it gone before the focus has
 * arrived elsewhere, a dialog would take the focus for lost, and start over from its top.
 */
function Input<Option, IsMulti extends boolean>(props: InputProps<Option, IsMulti>) {
  const { onBlur } = props
  return (
    <components.Input
      {...props}
      onBlur={event => {
        const input = event.currentTarget
        setTimeout(() => document.activeElement !== input && onBlur?.(event))
      }}
    />
  )
}

const Arrow = <Option, IsMulti extends boolean>(props: DropdownIndicatorProps<Option, IsMulti>) => (
  <components.DropdownIndicator {...props}>
    {props.selectProps.menuIsOpen ? (
      <StrokeIcons.ChevronUp size="S" />
    ) : (
      <StrokeIcons.ChevronDown size="S" />
    )}
  </components.DropdownIndicator>
)

const Clear = <Option, IsMulti extends boolean>(props: ClearIndicatorProps<Option, IsMulti>) => (
  <components.ClearIndicator {...props}>
    <StrokeIcons.Close size="S" />
  </components.ClearIndicator>
)

const Remove = <Option, IsMulti extends boolean>(props: MultiValueRemoveProps<Option, IsMulti>) => (
  <components.MultiValueRemove {...props}>
    <StrokeIcons.Close size="XS" />
  </components.MultiValueRemove>
)

const parts = {
  SelectContainer: Container,
  SingleValue: Value,
  Input,
  MultiValueRemove: Remove,
  ClearIndicator: Clear,
  DropdownIndicator: Arrow,
  Option: SelectOptionRow,
}
