import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'

export type WholeAddressProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  address: string
}

/** An address to compare with the device's screen: all of it, in groups of four. */
export const WholeAddress = ({ address, className, ...attributes }: WholeAddressProps) => (
  <span
    className={cn(
      '-mx-[0.25ch] block font-mono body-1 wrap-anywhere text-base select-text',
      className,
    )}
    {...attributes}
  >
    {groupAddress(address).map(({ text, start }, index, groups) => (
      <span key={start}>
        {/* Gaps, not blanks: what is copied has none. */}
        <span className={cn(groups.length > 1 && 'mx-[0.25ch] whitespace-nowrap')}>{text}</span>
        {index < groups.length - 1 && <wbr />}
      </span>
    ))}
  </span>
)

/**
 * A name, such as "shop.near", is one word. So is a prefix, such as "kaspa:" or "0x". Behind "::" the groups
 * begin anew: the device shows only that part.
 */
function groupAddress(address: string): { text: string; start: number }[] {
  const pattern = address.includes('.') ? /.+/g : /^(?:[\w-]{1,20}::|[a-z]+:|0x)|.{0,4}::|.{1,4}/g
  return [...address.matchAll(pattern)].map(({ 0: text, index: start }) => ({ text, start }))
}
