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

/** A name, such as "shop.near", is one word. */
function groupAddress(address: string): { text: string; start: number }[] {
  if (address.includes('.')) return [{ text: address, start: 0 }]
  return Array.from({ length: Math.ceil(address.length / 4) }, (_, index) => ({
    text: address.slice(4 * index, 4 * index + 4),
    start: 4 * index,
  }))
}
