import { useState } from 'react'
import Select, { type OptionProps, type ValueContainerProps } from 'react-select'
import { CheckCircleFillIcon, CloseFillIcon } from '../icons/fill-icons.tsx'
import type { UiTextVariant } from '../theme/theme.ts'
import { useTheme } from '../theme/theme-providers.tsx'
import { UiGrid, UiStack } from './ui-box.ts'
import { UiButton } from './ui-button.tsx'
import { UiDivider } from './ui-divider.tsx'
import { UiIcon } from './ui-icon.tsx'
import { UiIconBox } from './ui-icon-box.tsx'
import { UiLink } from './ui-link.tsx'
import {
  UiSelectOption,
  UiSelectValueContainer,
  uiSelectOptionStyles,
  uiSelectValueContainerStyles,
} from './ui-select-parts.tsx'
import { UiTag, type UiTagSize, type UiTagType } from './ui-tag.tsx'
import { UiText } from './ui-text.ts'
import { UiSearchInput } from './ui-text-input.tsx'

export function Texts() {
  const variants = Object.keys(useTheme().fontSizes).filter(key => Number.isNaN(Number(key)))
  return (
    <UiStack flexDirection="column" rowGap={2}>
      {variants.map(variant => (
        <UiText key={variant} as="p" variant={variant as UiTextVariant}>
          {variant}: 1,234.56 in your account
        </UiText>
      ))}
    </UiStack>
  )
}

export const Grids = () => (
  <UiGrid columns={4} rows={2} rowGap={2} columnGap={2}>
    {['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H'].map(cell => (
      <UiStack key={cell} bg="primary.c20" p={3} borderRadius={1}>
        <UiText>{cell}</UiText>
      </UiStack>
    ))}
  </UiGrid>
)

export const Dividers = () => (
  <UiStack flexDirection="column">
    <UiDivider my={4} />
    <UiDivider my={4} data-variant="light" />
    <UiDivider text="or" />
  </UiStack>
)

const types: UiTagType[] = ['plain', 'opacity', 'outlined', 'outlinedOpacity']
const sizes: UiTagSize[] = ['tiny', 'small', 'medium', 'large']

export const Tags = () => (
  <UiStack flexDirection="column" rowGap={4}>
    {sizes.map(size => (
      <UiStack key={size} columnGap={4} alignItems="center">
        {types.map(type => (
          <UiTag key={type} size={size} type={type} active>
            {type}
          </UiTag>
        ))}
        <UiTag size={size} type="plain">
          inactive
        </UiTag>
        <UiTag size={size} type="plain" active disabled>
          disabled
        </UiTag>
        <UiTag size={size} type="opacity" active disabled>
          disabled
        </UiTag>
      </UiStack>
    ))}
  </UiStack>
)

const open = () => {}

export const Links = () => (
  <UiStack columnGap={6} alignItems="center">
    <UiLink onClick={open}>Main</UiLink>
    <UiLink type="color" size="small" onClick={open} Icon={CheckCircleFillIcon}>
      Color
    </UiLink>
    <UiLink type="shade" size="large" onClick={open} Icon={CheckCircleFillIcon} iconPosition="left">
      Shade
    </UiLink>
    <UiLink alwaysUnderline onClick={open}>
      Underlined
    </UiLink>
    <UiLink aria-label="Check" onClick={open} Icon={CheckCircleFillIcon} />
    <UiLink type="color" disabled onClick={open}>
      Disabled
    </UiLink>
  </UiStack>
)

export const Icons = () => (
  <UiStack columnGap={8} alignItems="center">
    <UiIcon name="Close" />
    <UiIcon name="Info" size={24} color="primary.c80" />
    <UiIconBox Icon={CheckCircleFillIcon} />
    <UiIconBox
      Icon={CheckCircleFillIcon}
      size={64}
      iconSize={24}
      iconColor="primary.c80"
      Badge={CloseFillIcon}
      badgeColor="error.c50"
    />
  </UiStack>
)

export const Buttons = () => (
  <UiStack flexDirection="column" rowGap={4} alignItems="flex-start">
    {[false, true].map(outline => (
      <UiStack key={`${outline}`} columnGap={4}>
        <UiButton outline={outline}>Main</UiButton>
        <UiButton outline={outline} variant="color">
          Color
        </UiButton>
        <UiButton outline={outline} variant="shade">
          Shade
        </UiButton>
        <UiButton outline={outline} variant="color" Icon={CheckCircleFillIcon}>
          With an icon
        </UiButton>
        <UiButton outline={outline} iconButton Icon={CloseFillIcon} aria-label="Close" />
        <UiButton outline={outline} disabled>
          Disabled
        </UiButton>
      </UiStack>
    ))}
  </UiStack>
)

export function Searches() {
  const [search, setSearch] = useState('tezos')
  return (
    <UiStack columnGap={4}>
      <UiSearchInput aria-label="Search" clearable value={search} onChange={setSearch} />
      <UiSearchInput placeholder="Search" />
      <UiSearchInput placeholder="Disabled" disabled />
    </UiStack>
  )
}

type Currency = { value: string; label: string; isDisabled?: boolean }
const currencies: Currency[] = [
  { value: 'BTC', label: 'Bitcoin' },
  { value: 'ETH', label: 'Ethereum' },
  { value: 'XTZ', label: 'Tezos', isDisabled: true },
  { value: 'XLM', label: 'Stellar' },
]

export const Selects = () => (
  <UiStack height={248} alignItems="flex-start">
    <Select
      aria-label="Currency"
      menuIsOpen
      options={currencies}
      defaultValue={currencies[1]}
      isOptionDisabled={currency => Boolean(currency.isDisabled)}
      components={{ Option: CurrencyOption, ValueContainer: CurrencyValue }}
      styles={{
        option: uiSelectOptionStyles,
        valueContainer: uiSelectValueContainerStyles,
        singleValue: base => ({ ...base, color: 'inherit' }),
        container: base => ({ ...base, width: 240 }),
        control: base => ({ ...base, padding: '0 16px', background: 'inherit' }),
        menu: base => ({ ...base, background: 'inherit' }),
      }}
    />
  </UiStack>
)

const CurrencyOption = (props: OptionProps<Currency>) => (
  <UiSelectOption {...props} render={({ data }) => data.label} />
)

const CurrencyValue = (props: ValueContainerProps<Currency>) => (
  <UiSelectValueContainer {...props} />
)
