/*
 * Asks the learner to confirm, then lists the recording in the store under its class and starts
 * its download, unless that class already lists the same `plVid`. In both cases it ends by opening
 * the class's list.
 */
import { $goto } from '@/kernel_module/common/router'
import { useOfflineVideoStore } from '@/kernel_module/store/modules/classesOfflineVideo'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { pack } from '@/kernel_module/utils/util'
import { untilLoaded } from '@/phone/appFiles'
import { showModal, showToast } from '@/phone/screen'
import type { OpenLesson } from './lesson'

async function begin(vid: string): Promise<void> {
  const { plvVodPlugin } = await untilLoaded(() => import('@/kernel_module/plvVodPlugin'))
  plvVodPlugin.addDownloader(vid)
}

/** Adds the recording to the learner's downloads, and opens the downloads of its class. */
export async function downloadLesson(lesson: OpenLesson): Promise<void> {
  const { plVid, classesId, classesName = '' } = lesson
  if (!plVid) return
  const content = '下载后没有网络也可以观看。视频较大，建议连接无线网络。'
  const { confirm } = await showModal({ title: '下载课程', content, confirmText: '下载' })
  if (!confirm) return
  const downloads = useOfflineVideoStore()
  const listed = downloads.classVideoMap[classesId]?.scheduleList ?? []
  if (listed.some((one) => one.plVid === plVid)) showToast({ title: '已在缓存列表', icon: 'none' })
  else {
    // Not awaited, so the lesson is listed and the page opens while the plugin may still be
    // loading.
    void begin(plVid)
    // The `oid` of the current account is stored with the lesson. `useOfflineLesson` compares it
    // later, to decide whether this account asks the gateway about the lesson.
    downloads.PUSH_CLASSES_MAP({
      key: classesId,
      classes: { classesName },
      schedule: { ...lesson, oid: currentUser().oid },
    })
  }
  $goto('OFFLINEVIDEOLIST', { classesName: pack(classesName), classesId })
}
