import { camelize, capitalize } from 'vue'
import type { CompilerOptions } from 'vue/compiler-sfc'

type NodeTransform = NonNullable<CompilerOptions['nodeTransforms']>[number]

const ELEMENT = 1
const COMPONENT = 1

/**
 * For `<class-list>` Vue takes a constant `classList` of the script before the component, and any value of that name
 * where the component was not imported. The page would open without it, and nobody would be told. This can go once
 * vue-tsc refuses it.
 */
export const tagNamesComponent: NodeTransform = (node, { bindingMetadata, onError }) => {
  if (node.type !== ELEMENT || node.tagType !== COMPONENT) return
  const name = camelize(node.tag)
  const component = capitalize(name)
  const value = name !== component && bindingMetadata[name]
  if (!value || (bindingMetadata[component] && !value.endsWith('const'))) return
  const message = `<${node.tag}> stands for the script's "${name}": import the component, or rename the value`
  onError(Object.assign(new SyntaxError(message), { code: 0, loc: node.loc }))
}
