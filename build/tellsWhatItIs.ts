import type { Plugin } from 'vite'

/** Says after a demonstration build what it is, so that nobody releases it by mistake. */
export const tellsWhatItIs = (brand: string, mode: string): Plugin => ({
  name: 'tells-what-it-is',
  apply: (_config, { command }) => command === 'build' && mode === 'demonstration',
  closeBundle() {
    console.log(
      `This is a demonstration of ${brand}, not a release: it talks to the platform that \`npm start\` runs. ` +
        'A phone in the same network reaches it after HOST=0.0.0.0 npm start.',
    )
  },
})
