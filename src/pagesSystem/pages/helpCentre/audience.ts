import { $store } from '@/kernel_module/store'

/** Learners and staff have separate help texts. Staff who have switched to the staff's side see theirs. */
export const audience = () => (String($store.user.currentIdentity) === '0' ? 'student' : 'teacher')
