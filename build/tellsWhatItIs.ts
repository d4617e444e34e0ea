import type { Plugin } from 'vite'

interface Build {
  brand: string
  version: string
  gateway: string
  mode: string
}

/** Says after a build what it is, so that nobody releases a demonstration or another brand by mistake. */
export const tellsWhatItIs = ({ brand, version, gateway, mode }: Build): Plugin => ({
  name: 'tells-what-it-is',
  apply: 'build',
  closeBundle() {
    console.log(
      mode === 'demonstration'
        ? `This is a demonstration of ${brand}, not a release: it needs the demo backend of \`npm start\`. ` +
            'To open it on a phone in the same network, run HOST=0.0.0.0 npm start.'
        : `Built ${brand} ${version} for ${gateway}`,
    )
  },
})
