import { updateDemoBuild } from '../../build/demoBuild'

/** Runs once before the tests. DIST names another build to test. */
export default function updateBuild(): void {
  if (!process.env.DIST) updateDemoBuild()
}
