import { gateway, raw } from '../lib/gateway'

/** Accounts for bookkeeping exercises. Each key is an account class. */
const accounts = () =>
  raw(
    Object.entries({
      '10 资产类': ['1001 库存现金', '1002 银行存款', '1122 应收账款', '1403 原材料', '1601 固定资产'],
      '20 负债类': ['2001 短期借款', '2202 应付账款', '2211 应付职工薪酬', '2221 应交税费'],
      '30 所有者权益类': ['4001 实收资本', '4103 本年利润', '4104 利润分配'],
      '40 损益类': ['6001 主营业务收入', '6401 主营业务成本', '6602 管理费用', '6603 财务费用'],
    }).flatMap(([group, members]) => {
      const [parentCode, groupName] = group.split(' ')
      const rows = members
        .map((member) => member.split(' '))
        .map(([code, name]) => ({ code, name, parentCode }))
      return [{ code: parentCode, name: groupName, parentCode: '0' }, ...rows]
    }),
  )

/** Static documents with a fixed address. Those of a single subject are in that subject's file. */
export default gateway({
  loadBaseInfo: () => ({ list: [{ type: 'subjectInfo', url: '/data/app/json/accounts.o' }] }),
  // Some pages of the app put the static host in front of this address, others don't.
  '/data/app/json/accounts.o': accounts,
  '/cdn/data/app/json/accounts.o': accounts,
  '/cdn/static/:build/other/vrd/agreement.o': () => raw(agreement, 'text/html; charset=utf-8'),
  '/cdn/data/app/json/chat/default.o': () =>
    raw({
      data: [
        '老师讲得太清楚了，送您一朵花！',
        '这道题终于听懂了，谢谢老师',
        '老师辛苦啦，注意嗓子',
        '今天的课干货满满',
      ],
    }),
  '/cdn/data/commonExpression.o': () =>
    raw({
      data: [
        '老师，这里可以再讲一遍吗？',
        '听懂了，继续',
        '声音有点小',
        '讲义在哪里下载？',
        '作业什么时候截止？',
      ],
    }),
})

const agreement = `
<p>欢迎使用本演示学校的学习服务。本页内容由演示平台提供，用来展示一份随时可以更新的在线协议。</p>
<h4>一、账号</h4>
<p>您可以使用手机号注册账号。请妥善保管验证码与密码，不要转借他人使用。</p>
<h4>二、课程服务</h4>
<p>直播课程按课表开课，课后提供回放。班级有效期以购买页面显示的日期为准，到期后学习记录仍可查看。</p>
<h4>三、资料使用</h4>
<p>讲义、题库与视频仅供您本人学习，请勿录制、转售或公开传播。</p>
<h4>四、个人信息</h4>
<p>我们只为提供学习服务而处理您的信息，您可以随时在“我的”页面查看和修改。</p>
<h4>五、联系我们</h4>
<p>对本协议有任何疑问，请通过“意见反馈”告诉我们，学服老师会在一个工作日内回复。</p>`
