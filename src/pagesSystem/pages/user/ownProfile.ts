import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { currentUser, inSession } from '@/kernel_module/tools/calls/session'

/** The learner's profile on the backend, which they edit on these pages. */
export const loadOwnProfile = () =>
  inSession(getAction(globel.getStudentById, { id: currentUser().id ?? '' }))
