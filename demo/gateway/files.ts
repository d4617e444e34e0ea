/** Uploaded files, and the lessons' videos. */
import { gateway, raw } from '../lib/gateway'
import { keepUpload, uploadsOf } from '../school/uploads'

export default gateway({
  upload: keepUpload,
  '/cdn/upload/:name': ({ params, school, fail }) => {
    const file = uploadsOf(school).get(params.name)
    return file ? raw(file.data, file.type) : fail(0, '文件不存在')
  },

  getLiveAuth: () => ({}),
})
