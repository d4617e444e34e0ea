/*
 * Compiles small components with `tagNamesComponent` and checks which script values it refuses for
 * the tag `<class-list>`.
 */
import { expect, test } from 'vitest'
import { compileScript, parse } from 'vue/compiler-sfc'
import { tagNamesComponent } from './tagNames'

const IMPORT = "import ClassList from './class-list.vue'"

/**
 * Inlining the template compiles it together with the script, so the transform sees the script's
 * bindings.
 */
function compile(script: string) {
  const { descriptor } = parse(`<script setup>${script}</script><template><class-list /></template>`)
  const compilerOptions = { nodeTransforms: [tagNamesComponent] }
  compileScript(descriptor, { id: 'page', inlineTemplate: true, templateOptions: { compilerOptions } })
}

test.each([
  ['a value where the import was forgotten', 'const classList = ref([])'],
  ['a constant beside the import', `${IMPORT}; const classList = () => []`],
])('%s does not stand in for the component', (_, script) => {
  expect(() => compile(script)).toThrow('<class-list> stands for the script\'s "classList"')
})

// Vue's binding types for these two don't end in `const`, so the transform lets them pass once
// `ClassList` is bound too.
test.each([
  ['a ref', `${IMPORT}; const classList = ref([])`],
  ['a prop', `${IMPORT}; defineProps(['classList'])`],
])('%s of the same name is no harm beside the import', (_, script) => {
  expect(() => compile(script)).not.toThrow()
})
