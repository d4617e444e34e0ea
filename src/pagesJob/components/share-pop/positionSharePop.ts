/*
 * Configures the common template popup with two kinds of picture for one job, and tracks the share
 * once a picture is made.
 */
import { templatePop } from '@/components/share-module/templatePop'
import { TO_MOMENTS } from '@/components/share-pop/ways'
import { linkTo } from '@/kernel_module/common/router'
import { saContainBase } from '@/kernel_module/lib/track'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares a job, recommended by a teacher. */
export default templatePop<{ id?: string; jobName?: string }>({
  tabs: [
    { title: '文案图', type: 'copyWriting' },
    { title: '职位图', type: 'position' },
  ],
  ways: [TO_MOMENTS],
  // The user is read when the link is built, not when the module loads.
  page: ({ id }) => linkTo('JOBDETAIL', { shareStuId: currentUser().id, id }),
  poster: ({ id }) => ({ type: 'job', jobId: id }),
  onMade: ({ id: jobId, jobName }, { regType: jobType }) =>
    saContainBase('job_share', { jobId, jobName, jobType }),
})
