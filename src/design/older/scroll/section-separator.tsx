import { Box } from '../layout/box.tsx'

/** A line between two sections of a page. */
export const SectionSeparator = () => (
  <Box horizontal alignItems="center" width="100%" py="40px">
    <Box grow height="1px" bg="neutral.c40" />
  </Box>
)
