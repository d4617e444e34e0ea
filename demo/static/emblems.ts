/*
 * Picks an icon for a picture from the words in its name. The rows of `byWord` are tried from the
 * top and the first match wins, so specific words must stand above general ones. A name without a
 * known word gets one of `others` by its hash, so it isn't left without an icon.
 */
import { hash } from '../lib/hash'

/** A picture's icon, by the first matching words in its name. */
const byWord: [words: string, glyphs: string][] = [
  ['考点树|思维导图|testTree', 'mind-map'],
  ['护士长|护理部|仁安|医院|hospital', 'hospital'],
  ['急救|心肺|急诊|创伤', 'first-aid-kit'],
  ['心电|循环|心力|血压|内科', 'heart-3'],
  ['儿科|新生儿|宝宝|母婴|月见草|爸妈|产后', 'parent'],
  ['药|中医|中成', 'capsule'],
  ['静脉|穿刺|注射|输液|疫苗', 'syringe'],
  ['临床|操作|实训|无菌|体检', 'stethoscope'],
  ['营养|食谱|餐|便当|一碗|控糖', 'bowl'],
  ['心理|情绪|焦虑|倾听|岸边', 'mental-health'],
  ['幼儿园|幼师|蒲公英|托育|儿歌', 'bear-smile'],
  ['试讲|讲台|教案|教资|教师|教室|课堂', 'presentation'],
  ['普通话|说话|面试|自我介绍', 'mic'],
  ['粉笔|楷书|书法|板书|写作|申论|公文|批改|作文|纸条', 'quill-pen'],
  ['错题|真题|题库|模考|模拟|刷题|每日一练|练习', 'file-list-3'],
  ['冲刺|提速|限时|秒杀|密训', 'timer-flash'],
  ['养老|长者|家庭|亲子|社区', 'home-heart'],
  ['护考|护士|护理', 'nurse'],
  ['健康|义诊', 'heart-add'],
  ['大纲|政策|报名|法规|资格', 'government'],
  ['简历|职位|招聘|实习|招生', 'briefcase-4'],
  ['表格|资料分析|行测|档案|排班', 'bar-chart-box'],
  ['推理|图形', 'shapes'],
  ['合同|规范|清单|流程', 'file-check'],
  ['打卡|作息|计划|二十分钟|值班', 'calendar-check'],
  ['会员|福利|学员', 'vip-crown'],
  ['开学|第一课|规划|转行', 'compass-3'],
  ['散步|地图|路线|行李', 'map-2'],
  ['听书|随身听', 'headphone'],
  ['文稿', 'article'],
  ['记住进度', 'play-circle'],
  ['新书', 'book-mark'],
  ['朋友圈|文案|话术|沟通', 'chat-smile-3'],
  ['活动|策划|直播', 'live'],
  ['转化|增长|试听', 'line-chart'],
  ['运营|团队|带教|周会', 'team'],
  ['检索|词典', 'search-2'],
]
/**
 * The hash depends on this list's length, so adding an icon can change those of existing pictures.
 */
const others = ['book-open', 'lightbulb-flash', 'graduation-cap', 'leaf', 'star-smile', 'pencil-ruler-2']

export function emblemFor(name: string) {
  // Each row is the source of a regular expression, with | between words. "新生儿护理" matches the row
  // for 'parent' before the one for 'nurse'.
  const found = byWord.find(([words]) => new RegExp(words).test(name))
  return found ? found[1] : others[hash(name, others.length)]
}
