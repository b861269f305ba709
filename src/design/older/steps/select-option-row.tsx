import type { ReactNode } from 'react'
import { components, type OptionProps } from 'react-select'
import { IconCheck } from '../icons/desktop-icons.tsx'
import { Box } from '../layout/box.tsx'
import { LabelInfoTooltip } from '../text-pieces/label-info-tooltip.tsx'

type Option = { label?: ReactNode }

/** What the select field is given for its options, beside what the select control knows. */
export type SelectOptionSettings<Data extends Option> = {
  renderOption?: ((option: SelectOptionRowProps<Data>) => ReactNode) | undefined
  /** Why options are disabled. */
  disabledTooltipText?: string | undefined
}

export type SelectOptionRowProps<Data extends Option> = OptionProps<Data, boolean> & {
  selectProps: SelectOptionSettings<Data>
}

/** An option in the list of the desktop's select field. */
export function SelectOptionRow<Data extends Option>(props: SelectOptionRowProps<Data>) {
  const { data, isSelected, isDisabled, selectProps } = props
  const { renderOption, disabledTooltipText } = selectProps
  return (
    <components.Option {...props}>
      <Box horizontal relative alignItems="center" pr={4}>
        <Box grow>{renderOption ? renderOption(props) : data.label}</Box>
        {/* Always there, so that the figures of all options stand in one column. */}
        <Box color="primary.c80" ml={2} width={12} noShrink>
          {isSelected && <IconCheck size={12} />}
        </Box>
        {isDisabled && disabledTooltipText && (
          <Box color="neutral.c60" ml={2} noShrink>
            <LabelInfoTooltip text={disabledTooltipText} />
          </Box>
        )}
      </Box>
    </components.Option>
  )
}
