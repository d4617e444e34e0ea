import type { Plugin } from 'vite'

/** Says after a demonstration build what it is, so that nobody releases it by mistake. */
export const tellsWhatItIs = (brand: string, mode: string): Plugin => ({
  name: 'tells-what-it-is',
  apply: (_config, { command }) => command === 'build' && mode === 'demonstration',
  closeBundle() {
    console.log(
      `This is a demonstration of ${brand}, not a release: it needs the demo backend of \`npm start\`. ` +
        'To open it on a phone in the same network, run HOST=0.0.0.0 npm start.',
    )
  },
})
