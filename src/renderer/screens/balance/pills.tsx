import { styled } from 'styled-components'

type Item<Key extends string> = { key: Key; label: string }

type PillsProps<Key extends string, Option extends Item<Key>> = {
  items: readonly Option[]
  activeKey: Key
  onChange(item: Option): void
  bordered?: boolean
}

/** One choice out of a few short ones. */
export const Pills = <Key extends string, Option extends Item<Key>>({
  items,
  activeKey,
  onChange,
  bordered = false,
}: PillsProps<Key, Option>) => (
  <Row role="group">
    {items.map(item => (
      <Pill
        key={item.key}
        type="button"
        aria-pressed={item.key === activeKey}
        $bordered={bordered}
        onClick={() => onChange(item)}
      >
        {item.label}
      </Pill>
    ))}
  </Row>
)

const Row = styled.div`
  display: flex;
  gap: 4px;
`

const Pill = styled.button<{ $bordered: boolean }>`
  min-width: ${({ $bordered }) => ($bordered ? '40px' : 0)};
  height: 28px;
  padding: 0 8px;
  border: ${({ $bordered }) => ($bordered ? '1px solid transparent' : 'none')};
  border-radius: 4px;
  color: ${({ theme }) => theme.colors.neutral.c70};
  font: ${({ $bordered }) => ($bordered ? 700 : 500)} 12px Inter, Arial;
  cursor: pointer;

  &:hover {
    color: ${({ theme }) => theme.colors.neutral.c100};
  }

  &[aria-pressed="true"] {
    border-color: currentColor;
    background: color-mix(in srgb, currentColor 5%, transparent);
    color: ${({ theme }) => theme.colors.wallet};
    cursor: default;
  }

  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.wallet};
    outline-offset: 2px;
  }
`
