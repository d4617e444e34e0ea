import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import IconsResolver from 'unplugin-icons/resolver'
import Icons from 'unplugin-icons/vite'
import Components from 'unplugin-vue-components/vite'
import { resolveConfig, runnerImport } from 'vite'
import { defineConfig } from 'vitest/config'
import type { Brand, TabKey } from './brands/brand.ts'
import { chosenBrand, demoFolder } from './brands/chosen.ts'
import { buildSettings } from './brands/settings.ts'
import { contentPolicy } from './build/contentPolicy.ts'
import { fontFiles } from './build/fontFiles.ts'
import { earlyScript } from './build/earlyScript.ts'
import { homeTabs } from './build/homeTabs.ts'
import { pageFiles, shortPageTable } from './build/pageFiles.ts'
import { pathsInTemplates } from './build/pathsInTemplates.ts'
import { releasePapers } from './build/releasePapers.ts'
import { sharedFiles } from './build/sharedFiles.ts'
import { ownStylesLast } from './build/styleOrder.ts'
import { tellsWhatItIs } from './build/tellsWhatItIs.ts'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

const brand = chosenBrand()
const { module } = await runnerImport<{ brand: Brand }>(at(`./brands/${brand}/brand.ts`))
const firstTab = (mode: string) =>
  (buildSettings(mode).homeTabs.split(',')[0] || module.brand.homeTabs[0]) as TabKey

/** `<VanActionSheet>` is a control in a folder of its own, with its style. */
function vantControl(tag: string) {
  if (!tag.startsWith('Van')) return undefined
  const folder = tag
    .slice('Van'.length)
    .replace(/\B[A-Z]/g, '-$&')
    .toLowerCase()
  return { from: `vant/es/${folder}`, sideEffects: `vant/es/${folder}/style/index` }
}

// A list of one's own takes the place of Vite's.
const { deny } = (await resolveConfig({ configFile: false }, 'serve')).server.fs

export default defineConfig(({ command, mode }) => ({
  base: './',
  resolve: { alias: { '@': at('./src'), '@brand': at(`./brands/${brand}`) } },
  define: { __SETTINGS__: JSON.stringify(buildSettings(mode)) },
  plugins: [
    // Nobody here writes components by options; only the tools of the unit tests do.
    vue({ features: { optionsAPI: command !== 'build' } }),
    pathsInTemplates(),
    pageFiles(),
    shortPageTable(),
    homeTabs(firstTab(mode)),
    earlyScript(),
    contentPolicy(buildSettings(mode).wechatBridge),
    sharedFiles(at('./index.html')),
    ownStylesLast(),
    fontFiles(),
    releasePapers(),
    tellsWhatItIs(brand, mode),
    Components({
      dirs: [],
      dts: false,
      resolvers: [vantControl, IconsResolver({ prefix: 'i', enabledCollections: ['ri'] })],
    }),
    Icons({ compiler: 'vue3', scale: 1 }),
  ],
  // Else whoever reaches the development server reads the brands' keys.
  server: { fs: { deny: [...deny, '*.local'] } },
  build: {
    outDir: mode === 'demonstration' ? demoFolder(brand) : 'dist',
    target: 'es2022',
    cssCodeSplit: true,
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 900,
    // Each page then carries the gateway paths it uses, and the first screen none of the other five hundred.
    rolldownOptions: { optimization: { inlineConst: { mode: 'all' } } },
  },
  test: {
    // What needs a document says so in its first line: // @vitest-environment happy-dom
    environment: 'node',
    // A third less work than a process a file.
    pool: 'threads',
    setupFiles: 'tests/support/nodeStorage.ts',
    // Machines that are busy with something else are slow, not wrong.
    testTimeout: 20_000,
    include: ['{src,demo,brands,build,scripts}/**/*.test.ts'],
    // Many tests cause errors on purpose: print logs of failed tests only.
    silent: 'passed-only',
    reporters: 'dot',
    // Node has no use for styles; Vite leaves them out.
    server: { deps: { inline: [/\/vant\/es\/[^/]+\/style\//] } },
  },
}))
