import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import IconsResolver from 'unplugin-icons/resolver'
import Icons from 'unplugin-icons/vite'
import Components from 'unplugin-vue-components/vite'
import { resolveConfig, runnerImport } from 'vite'
import { defineConfig } from 'vitest/config'
import type { Brand, Environment, TabKey } from './brands/brand.ts'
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
import { tellsWhatItIs } from './build/tellsWhatItIs.ts'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

const brand = chosenBrand()
const { module } = await runnerImport<{ brand: Brand }>(at(`./brands/${brand}/brand.ts`))
const release = await runnerImport<{ environment: Environment }>(at(`./brands/${brand}/environment.ts`))
const version = release.module.environment.versionName
const firstTab = (mode: string) =>
  (buildSettings(mode).homeTabs.split(',')[0] || module.brand.homeTabs[0]) as TabKey

/** Imports `<VanActionSheet>` from `vant/es/action-sheet`, with its styles. */
function vantControl(tag: string) {
  if (!tag.startsWith('Van')) return undefined
  const folder = tag
    .slice('Van'.length)
    .replace(/\B[A-Z]/g, '-$&')
    .toLowerCase()
  return { from: `vant/es/${folder}`, sideEffects: `vant/es/${folder}/style/index` }
}

// A `deny` list replaces Vite's default one, so it has to repeat it.
const { deny } = (await resolveConfig({ configFile: false }, 'serve')).server.fs

export default defineConfig(({ command, mode }) => ({
  base: './',
  resolve: { alias: { '@': at('./src'), '@brand': at(`./brands/${brand}`) } },
  define: { __SETTINGS__: JSON.stringify(buildSettings(mode)) },
  plugins: [
    // Only the unit tests' tools use the Options API.
    vue({ features: { optionsAPI: command !== 'build' } }),
    pathsInTemplates(),
    pageFiles(),
    shortPageTable(),
    homeTabs(firstTab(mode)),
    earlyScript(),
    contentPolicy(buildSettings(mode).wechatBridge, mode === 'production'),
    sharedFiles(at('./index.html')),
    fontFiles(),
    releasePapers(),
    tellsWhatItIs({ brand, version, mode, gateway: buildSettings(mode).gateway }),
    Components({
      dirs: [],
      dts: false,
      resolvers: [vantControl, IconsResolver({ prefix: 'i', enabledCollections: ['ri'] })],
    }),
    Icons({ compiler: 'vue3', scale: 1 }),
  ],
  // The brands' `settings.local` files hold keys.
  server: { fs: { deny: [...deny, '*.local'] } },
  build: {
    outDir: mode === 'demonstration' ? demoFolder(brand) : 'dist',
    target: 'es2022',
    // Lists which files a page needs, for `tests/size.spec.ts`.
    manifest: mode === 'demonstration',
    cssCodeSplit: true,
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      // Puts each gateway path into the pages that use it. Otherwise the first screen would load all 500.
      optimization: { inlineConst: { mode: 'all' } },
      // On a slow machine, a table of build times would come before the results of the tests.
      checks: { bundlerTimings: false },
    },
  },
  test: {
    // Tests that need a DOM begin with the line: // @vitest-environment happy-dom
    environment: 'node',
    // Takes a third less CPU time than one process per file.
    pool: 'threads',
    setupFiles: 'tests/support/nodeStorage.ts',
    // Long enough for a busy machine.
    testTimeout: 20_000,
    include: ['{src,demo,brands,build,scripts}/**/*.test.ts'],
    // Many tests cause errors on purpose: print logs of failed tests only.
    silent: 'passed-only',
    reporters: 'dot',
    // Node can't import CSS files, so Vite has to process Vant's style modules.
    server: { deps: { inline: [/\/vant\/es\/[^/]+\/style\//] } },
  },
}))
