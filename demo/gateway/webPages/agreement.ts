/** The user agreement as a web page, with the same text as in the app. */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { writeText } from '../../../brands/agreements/writeText'
import { type Call, raw } from '../../lib/gateway'

/**
 * Resolved from this module's own folder, so the working directory of the process doesn't matter.
 */
const file = join(import.meta.dirname, '../../../brands/agreements/userAgreement.txt')

/**
 * A line that opens with Chinese numerals and the mark 、 becomes a heading, as with 十二、. The test
 * sees the line before it is trimmed, so an indented line becomes a paragraph even if a numeral
 * follows.
 */
const element = (line: string) =>
  /^[一二三四五六七八九十]+、/.test(line) ? `<h2>${line}</h2>` : `<p>${line.trim()}</p>`

/**
 * Reads the text anew for each request and fills in the details of the org that licenseCode
 * selects.
 */
export async function agreementPage({ query, school }: Call) {
  const { oname, shortName, telphone } = school.org(query.licenseCode)
  const text = writeText(await readFile(file, 'utf8'), {
    appName: shortName,
    orgName: oname,
    agreementTitle: '用户协议',
    door: '“我的”页面中的“意见反馈”',
    contact: `您对本文件有任何疑问、意见或者投诉，可以致电 ${telphone}。`,
  })
  return raw(
    `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>用户协议</title>
<style>
  body { margin: 0; padding: 16px 20px 40px; font: 15px/1.75 system-ui, sans-serif; color: #4e5562 }
  h2 { margin: 24px 0 6px; font-size: 16px; color: #1f2329 }
  p { margin: 0 0 8px }
</style>
${text.split('\n').filter(Boolean).map(element).join('\n')}
</html>`,
    'text/html; charset=utf-8',
  )
}
