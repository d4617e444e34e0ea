import { $store } from '@/kernel_module/store'

/** Learners and staff have help of their own; whoever has switched to the staff's side reads theirs. */
export const audience = () => (String($store.user.currentIdentity) === '0' ? 'student' : 'teacher')
