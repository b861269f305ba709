import type { GenericPath } from '../core/calldata-path.ts'
import type { ClearSignContextReference } from '../core/clear-sign-context.ts'
import type { BinaryPath, DescriptorValue, FieldParameter } from './calldata-descriptor.ts'

/** What the signer must fetch before the device can show a field; nothing for plain values. */
export function getReference(param: FieldParameter): ClearSignContextReference | undefined {
  const valuePath = pathOf(param.value)
  switch (param.type) {
    case 'TOKEN_AMOUNT':
      return param.token && { type: 'TOKEN', ...placeOf(param.token) }
    case 'NFT':
      return { type: 'NFT', ...placeOf(param.collection) }
    case 'TRUSTED_NAME': {
      const { types, sources } = param
      return valuePath && { type: 'TRUSTED_NAME', valuePath, types, sources }
    }
    case 'ENUM':
      return valuePath && { type: 'ENUM', valuePath, id: Number(param.id) }
    case 'CALLDATA': {
      const callee = pathOf(param.callee)
      if (!valuePath || !callee) return undefined
      const { selector, amount, spender, chainId } = param
      const paths = Object.entries({ selector, amount, spender, chainId })
        .map(([name, value]) => [name, pathOf(value)])
        .filter(([, path]) => path)
      return { type: 'CALLDATA', valuePath, callee, ...Object.fromEntries(paths) }
    }
    default:
      return undefined
  }
}

function placeOf(value: DescriptorValue) {
  return value.type === 'path'
    ? { valuePath: toGenericPath(value.binary_path) }
    : { value: value.value }
}

function pathOf(value: DescriptorValue | undefined): GenericPath | undefined {
  return value?.type === 'path' ? toGenericPath(value.binary_path) : undefined
}

function toGenericPath(path: BinaryPath): GenericPath {
  if (path.type === 'CONTAINER') return path.value
  return path.elements.map(element => {
    if (element.type === 'LEAF') return { type: 'LEAF', leafType: element.leaf_type }
    if (element.type !== 'ARRAY') return element
    const { weight: itemSize, ...rest } = element
    return { ...rest, itemSize }
  })
}
