/** Uploaded files, and the lessons' videos. */
import { gateway, raw } from '../lib/gateway'
import { keepUpload, uploadsOf } from '../school/uploads'
import { resized } from '../static/resized'

export default gateway({
  upload: keepUpload,
  '/cdn/upload/:name': async ({ params, query, school, fail }) => {
    const file = uploadsOf(school).get(params.name)
    if (!file) return fail(0, '文件不存在')
    const steps = query['x-image-process']
    if (!steps) return raw(file.data, file.type)
    // Any rejection is reported as "not an image", whatever its cause.
    const copy = await resized(file.data, steps).catch(() => fail(0, '文件不是图片'))
    // The copy is sent with the original's type, which relies on resized keeping the format.
    return raw(copy, file.type)
  },

  getLiveAuth: () => ({}),
})
