import { Box } from '../layout/box.tsx'
import { FormInputMessage } from './input-field.tsx'
import { LocalizedErrorText } from './localized-error-text.tsx'

/** The line under a field that does not show its error itself. */
export const InputErrorText = ({ error }: { error?: Error | null | undefined }) => (
  <FormInputMessage $status="error">
    <Box color="pearl">
      <LocalizedErrorText error={error} />
    </Box>
  </FormInputMessage>
)
