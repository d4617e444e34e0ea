import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { usePageContent } from '../tools/pages/pageContent'

/** How the codes of salaries read. Jobs don't wait for it: until the dictionary is there, they show none. */
export function useSalaries(dictionary = globel.getSalaryDict) {
  const labels = usePageContent(() => getAction(dictionary, {}, { isSilent: true }), { empty: {} })
  return {
    load: async () => {
      if (!labels.data.value) await labels.refresh()
    },
    salaryOf: (code: number | string | undefined) => labels.data.value?.[String(code)],
  }
}
