import { cn } from '../foundations/class-names.ts'
import { BaseButton, type BaseButtonProps } from './base-button.tsx'

const sizeClasses = {
  sm: 'px-16 py-10 body-2-semi-bold',
  md: 'px-16 py-12 body-1-semi-bold',
  lg: 'p-16 body-1-semi-bold',
}

export type ActionButtonProps = Omit<BaseButtonProps, 'size'> & { size?: keyof typeof sizeClasses }

export const ActionButton = ({ size = 'md', className, ...attributes }: ActionButtonProps) => (
  <BaseButton size={size} className={cn(sizeClasses[size], className)} {...attributes} />
)
