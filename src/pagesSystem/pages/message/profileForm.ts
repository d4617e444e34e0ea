import { useForm } from '@/components/form/useForm'
import { useThanks } from '@/components/form/useThanks'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ConsultantProfile } from '@/kernel_module/api/paths'
import { escaped, markupText } from '@/kernel_module/utils/learn-chat/messageNodes'

/** The introduction is HTML, but is edited as text. `markupText` alone would remove the indents of typed paragraphs. */
function introText(html = ''): string {
  const [indent] = /^\u3000*/.exec(html)!
  const lines = html.replace(/<br\/>[\r\n]*/g, '\n')
  // Remove attributes: the browser reports event handlers even in HTML that is only read.
  return indent + markupText(lines.replace(/<(\/?[a-z]\w*)[^>]*>/gi, '<$1>'))
}

/** Without blank lines at the ends: learners would see them, but the form doesn't show them. */
const introHtml = (text: string) => escaped(text.replace(/^\s*\n|\s+$/g, ''))

const labelsText = (labels: ConsultantProfile['labelList']) =>
  [labels ?? []]
    .flat()
    .map((one) => (typeof one === 'string' ? one : one.label))
    .join(',')

/** Edits a consultant's own card. Fields that they don't change are sent back as they came. */
export function useProfileForm() {
  const closeWithThanks = useThanks()
  let stored: ConsultantProfile = {}

  const shownOf = ({ intro, labelList, virtualLikeCount }: ConsultantProfile) => ({
    intro: introText(intro),
    labelList: labelsText(labelList),
    virtualLikeCount: String(virtualLikeCount ?? ''),
  })

  const textsOf = (values: ReturnType<typeof shownOf>) => {
    const shown = shownOf(stored)
    return {
      intro: values.intro === shown.intro ? stored.intro : introHtml(values.intro),
      labelList: values.labelList === shown.labelList ? stored.labelList : [values.labelList],
      // NaN becomes null in JSON.
      virtualLikeCount: Number(values.virtualLikeCount),
    }
  }

  return useForm({
    values: {
      photo: '',
      realName: '',
      position: '',
      telphone: '',
      wechatNumber: '',
      resources: '',
      resourcesDate: 0,
      virtualLikeCount: '',
      address: '',
      labelList: '',
      intro: '',
    },
    load: async () => {
      stored = (await getAction(globel.getOwnCard)) ?? {}
      return { ...stored, ...shownOf(stored) }
    },
    rules: [
      ['photo', '请上传头像'],
      ['realName', '请填写教师姓名'],
      ['position', '请填写职位标签'],
      ['telphone', '请填写手机号码'],
      ['virtualLikeCount', '请填写点赞数'],
      ['address', '请填地址'],
      ['labelList', '请填写导师标签'],
    ],
    refusals: { telphone: '手机' },
    isKept: true,
    send: (values) => postJson(globel.updateOwnCard, { ...stored, ...values, ...textsOf(values) }),
    done: () => closeWithThanks('发布成功'),
  })
}
