import { type ChangeEvent, type ComponentPropsWithRef, memo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { styled } from 'styled-components'
import { SearchIcon } from '../../older/icons/desktop-icons.tsx'
import { Box } from '../../older/layout/box.tsx'

export type SearchBoxProps = ComponentPropsWithRef<'input'> & {
  search?: string | undefined
  onTextChange?: ((event: ChangeEvent<HTMLInputElement>) => void) | undefined
}

/** A glyph and an input without a frame, both laid out by their parent. */
export const SearchBox = memo((props: SearchBoxProps) => {
  const { search, onTextChange, placeholder, onFocus, onBlur, ...input } = props
  const { t } = useTranslation()
  const [isFocused, setFocused] = useState(false)
  const hint = placeholder || t('common.search')
  return (
    <>
      <Box
        color={isFocused || search ? 'neutral.c100' : 'neutral.c60'}
        pr={3}
        justifyContent="center"
      >
        <SearchIcon size={16} />
      </Box>
      <Input
        aria-label={hint}
        {...input}
        placeholder={hint}
        value={search}
        onChange={onTextChange}
        onFocus={event => {
          setFocused(true)
          onFocus?.(event)
        }}
        onBlur={event => {
          setFocused(false)
          onBlur?.(event)
        }}
      />
    </>
  )
})

const Input = styled.input`
  flex-grow: 1;
  min-width: 0;
  border: none;
  outline: none;
  background: transparent;
  color: ${({ theme }) => theme.colors.neutral.c100};
  font-family: Inter, sans-serif;
  font-size: 13px;
  font-weight: 500;
  cursor: text;

  &::placeholder {
    color: ${({ theme }) => theme.colors.neutral.c60};
    font-weight: 500;
  }
`
