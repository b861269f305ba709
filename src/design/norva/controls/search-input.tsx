import { cn } from '../foundations/class-names.ts'
import { Search } from '../icons/icon-set.tsx'
import { TextInput, type TextInputProps } from './text-input.tsx'

const containerClasses = {
  plain: '',
  transparent:
    'bg-muted-transparent hover:bg-muted-transparent-hover has-[input:disabled]:bg-muted-transparent-disabled',
}

export type SearchInputProps = Omit<TextInputProps, 'prefix'> & {
  appearance?: keyof typeof containerClasses
}

export const SearchInput = ({
  appearance = 'plain',
  containerClassName,
  ...attributes
}: SearchInputProps) => (
  <TextInput
    prefix={<Search size={20} className="text-muted" />}
    containerClassName={cn(containerClasses[appearance], containerClassName)}
    {...attributes}
  />
)
