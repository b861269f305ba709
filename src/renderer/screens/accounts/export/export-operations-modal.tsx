export default function ExportOperationsModal() {
  return null
}
