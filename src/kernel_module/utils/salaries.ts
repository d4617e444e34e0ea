import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { usePageContent } from '../tools/pages/pageContent'

/** Labels for salary codes. Jobs show without a salary until the dictionary has loaded. */
export function useSalaries(dictionary = globel.getSalaryDict) {
  const labels = usePageContent(() => getAction(dictionary, {}, { isSilent: true }), { empty: {} })
  return {
    load: async () => {
      if (!labels.data.value) await labels.refresh()
    },
    salaryOf: (code: number | string | undefined) => labels.data.value?.[String(code)],
  }
}
