import { today } from '@/kernel_module/utils/util'

/** The `punchDay` of a shared link. Without one, a link to today's task opens the current task on any later day, too. */
export const dayInLink = (day?: string) => (day === today() ? undefined : day)
