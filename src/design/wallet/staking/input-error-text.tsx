import { FormInputMessage } from '../../older/form/input-field.tsx'
import { LocalizedErrorText } from '../../older/form/localized-error-text.tsx'
import { Box } from '../../older/layout/box.tsx'

/** The line under a field that does not show its error itself. */
export const InputErrorText = ({ error }: { error?: Error | null | undefined }) => (
  <FormInputMessage $status="error">
    <Box color="pearl">
      <LocalizedErrorText error={error} />
    </Box>
  </FormInputMessage>
)
