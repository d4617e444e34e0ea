import { $mRoutesConfig } from '../../../src/kernel_module/common/routes'
import { id } from '../../school/ids'

/** What brings points, and where one does it. */
export const tasks = [
  { title: '读一篇好文', how: '认真读完', points: 3, type: '1104', route: $mRoutesConfig.JOB_INDEX },
  { title: '听一节公开课', how: '从头听到尾', points: 10, type: '4001', route: $mRoutesConfig.PUBLICCLASS },
  { title: '连续听课 7 天', how: '坚持一周', points: 30, type: '4002', route: '' },
  {
    title: '邀请好友一起学',
    how: '好友注册成功',
    points: 50,
    type: '4003',
    route: $mRoutesConfig.DISTRIBUTIONLIST,
  },
].map((task, at) => ({ id: id('mission', at + 1), ...task }))
