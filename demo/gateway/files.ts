/** What people send, and the videos that lessons name. */
import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import type { School } from '../school/school'

const uploads = kept((_school: School) => new Map<string, { type: string; data: Buffer }>())

export default gateway({
  upload: ({ files, school, headers, fail }) => {
    const [file] = files
    if (!file) return fail(0, '没有收到文件')
    const sent = uploads(school)
    const name = `${id('upload', sent.size + 1)}.${file.filename.split('.').pop()}`
    sent.set(name, { type: file.mimetype, data: file.data })
    return { url: `http://${headers.host}/cdn/upload/${name}`, name: file.filename }
  },
  '/cdn/upload/:name': ({ params, school, fail }) => {
    const file = uploads(school).get(params.name)
    return file ? raw(file.data, file.type) : fail(0, '文件不存在')
  },

  getLiveAuth: () => ({}),
})
