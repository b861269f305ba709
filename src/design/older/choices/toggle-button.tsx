import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { Text } from '../layout/text.tsx'

export type ToggleButtonOption<Value> = {
  value: Value
  label: ReactNode
  disabled?: boolean | undefined
}

export type ToggleButtonProps<Value> = {
  value: Value
  options: readonly ToggleButtonOption<Value>[]
  onChange(value: Value): void
}

/** One choice out of a few, on a pill. */
export function ToggleButton<Value>({ value, options, onChange }: ToggleButtonProps<Value>) {
  if (options.length === 0) return null
  const selectedIndex = options.findIndex(option => option.value === value)
  return (
    <Frame>
      <Track>
        <Highlight $count={options.length} $index={selectedIndex} />
      </Track>
      <Row>
        {options.map((option, index) => {
          const isSelected = index === selectedIndex
          return (
            <Choice
              // biome-ignore lint/suspicious/noArrayIndexKey: values may be records
              key={index}
              type="button"
              aria-pressed={isSelected}
              disabled={option.disabled}
              onClick={() => onChange(option.value)}
            >
              <Label color={isSelected ? 'neutral.c00' : 'primary.c80'}>{option.label}</Label>
            </Choice>
          )
        })}
      </Row>
    </Frame>
  )
}

const Frame = styled.div`
  position: relative;
  height: 32px;
`

const Track = styled.div`
  position: absolute;
  top: 0;
  left: 0;
  width: 100%;
  overflow: hidden;
  border-radius: 32px;
`

const Highlight = styled.div<{ $count: number; $index: number }>`
  width: calc(100% / ${({ $count }) => $count});
  height: 32px;
  border-radius: 32px;
  background: ${({ theme }) => theme.colors.primary.c80};
  transform: translateX(${({ $index }) => $index * 100}%);
  transition: transform 200ms ease-in;
`

const Row = styled.div`
  position: relative;
  display: flex;
  box-sizing: border-box;
  width: 100%;
  height: 100%;
  overflow: hidden;
  border: 1px solid ${({ theme }) => theme.colors.primary.c80};
  border-radius: 32px;
`

const Choice = styled.button`
  flex: 1;
  min-width: 0;
  padding: 0 12px;
  border: none;
  border-radius: 32px;
  background: transparent;
  cursor: pointer;

  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.neutral.c100};
    outline-offset: -3px;
  }

  &:disabled {
    opacity: 0.4;
    cursor: default;
  }
`

const Label = styled(Text).attrs({ ff: 'Inter|SemiBold', fontSize: 4 })`
  transition: color 100ms ease-out 100ms;
`
