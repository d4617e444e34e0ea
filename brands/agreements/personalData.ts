/**
 * The personal data that the app collects, with a row for each feature. The protection policy and the privacy guide are
 * made from it. If a page needs more data or another permission, add a row.
 */

/** The permissions that the app and its plugins ask for. */
export type PermissionKey = 'microphone' | 'camera' | 'writePhotosAlbum' | 'location' | 'notifications'

/**
 * The texts in a permission's entry are fragments, not sentences. `reasonFor` puts `without`
 * between "不允许时，" and "。", and `writeText.ts` puts it between "关闭后，" and "。". So `without` has to
 * read well after both openings and must not end with a full stop of its own.
 */
interface PermissionText {
  /**
   * Heads the permission's entry in the numbered list ("1. 麦克风") and its section in the privacy
   * guide ("#、麦克风", whose "#" later becomes a Chinese numeral). `reasonFor` leaves it out.
   */
  name: string
  /** What still works without it. */
  without: string
  /** What the Android app declares and asks for. */
  android: string[]
}

/** In the order in which the texts name them. */
export const permissions: Record<PermissionKey, PermissionText> = {
  microphone: {
    name: '麦克风',
    without: '您仍可以听课，并用文字参与互动',
    android: ['RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS'],
  },
  camera: { name: '相机', without: '您仍可以从相册选择图片', android: ['CAMERA'] },
  writePhotosAlbum: {
    name: '存储与相册',
    without: '您将无法把图片保存到相册，其他功能不受影响',
    // Android 11 and newer let every app add pictures. On older phones, the app saves them in a folder of its own.
    android: [],
  },
  location: {
    name: '位置',
    without: '您仍可以签到和选择城市，签到记录中不包含地点',
    android: ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'],
  },
  notifications: {
    name: '通知',
    without: '您仍可以在应用内查看全部消息，但可能错过上课提醒',
    android: ['POST_NOTIFICATIONS'],
  },
}

/**
 * Holds only the wording about a partner. Which features involve it isn't written here:
 * `writeText.ts` finds that out from the rows of `dataUses` that list the partner's key.
 */
interface Partner {
  /**
   * Printed after the partner's number, so it can carry additions in brackets, such as the name of
   * a program library.
   */
  name: string
  /** What the partner does for the app, and how it gets the data. */
  role: string
}

/**
 * The keys are what a row lists in its `partners`. `satisfies` checks each entry but keeps the
 * exact keys, so a misspelt or removed key in a row is a type error. With the annotation
 * `Record<string, Partner>` instead, any string would pass. The order here gives the numbers in
 * the text, beginning with "1. 您所属的培训机构". A partner that no row lists would still be printed, with
 * nothing after "涉及的情形：".
 */
export const partners = {
  school: {
    name: '您所属的培训机构',
    role: '向您提供教学服务，通过机构的管理后台查看您在本机构的信息',
  },
  wechat: {
    name: '微信（深圳市腾讯计算机系统有限公司，程序库“微信开放平台 SDK”）',
    role: '提供登录、支付、分享和小程序，由微信客户端在您操作时接收；您首次使用支付、登录或者小程序后，程序库随本软件启动',
  },
  map: {
    name: '腾讯位置服务（深圳市腾讯计算机系统有限公司）',
    role: '把坐标换成地址，由本软件在您使用相关功能时发送',
  },
  sms: { name: '短信服务商', role: '发送验证码，由我们的服务器提交' },
  push: { name: '手机系统的消息推送服务', role: '把通知送达您的手机，由手机系统分配推送标识' },
  service: { name: '在线客服服务商', role: '提供与老师对话的窗口，由本软件在您打开对话时发送' },
  messaging: {
    name: '腾讯云即时通信（程序库 @tencentcloud/chat）',
    role: '传递聊天消息，由本软件在您进入班级时连接，并发送您的用户编号、登录签名、聊天内容、浏览器和系统的型号与版本',
  },
  storage: { name: '对象存储与内容分发服务商', role: '保存并传输图片、音视频和文件，由本软件直接访问' },
  video: { name: '视频直播服务商', role: '播放部分直播课，由本软件在您打开这些课时发送您的用户编号' },
  statistics: { name: '统计服务商', role: '分析使用情况和故障原因，由本软件发送操作记录' },
} satisfies Record<string, Partner>

/**
 * One row feeds several texts: an item in the list of data uses, a line in the section of its
 * permission, and a mention under each of its partners. The texts that use it add the punctuation:
 * features are joined with "；" or "、", and a purpose can get "。" after it. So no field should end
 * with a punctuation mark.
 */
export interface DataUse {
  /** The feature, as learners know it. */
  feature: string
  /**
   * Printed after "信息：" in the list of data uses. The sections on permissions and partners don't
   * repeat it.
   */
  data: string
  /**
   * Printed after "用途：", and once more in the section of the row's permission if it has one, there
   * followed by "。".
   */
  purpose: string
  /** What happens if the user doesn't provide the data. */
  without: string
  /**
   * Printed unchanged after "保存期限：", so it has to make sense by itself: as a period ("一年"), as an
   * end ("至您注销账号") or as a place ("只保存在您的手机上").
   */
  kept: string
  /**
   * Links the row to an entry of `permissions`. Leave it out if the feature needs none. A row
   * holds just one, so a feature that needs two permissions takes two rows, as otherwise the
   * second permission's texts wouldn't mention it.
   */
  permission?: PermissionKey
  /**
   * Keys, not names. Their order within a row has no effect, because the text follows the order of
   * `partners`. A row without this field, such as "保存海报和图片", appears under no partner.
   */
  partners?: (keyof typeof partners)[]
  /** Sensitive by law, as its misuse could harm the person. The policy marks it. */
  isSensitive?: boolean
}

/**
 * Shared so that the rows use the same words. Rows with mixed periods, such as
 * "登录记录保存六个月，其余至您注销账号", spell the phrase out, so a change here doesn't reach them.
 */
const UNTIL_DELETION = '至您注销账号'
/**
 * The three years begin when the course expires, not when the data arises. Data from the first day
 * of a course that is valid for one year is therefore kept for four years.
 */
const WITH_COURSE = '至课程有效期届满后三年'

/**
 * The order of the rows is the order in the texts, and the position gives the number: the first
 * row becomes "1. 以访客身份浏览", and a row inserted in the middle renumbers those after it.
 * `writeText.ts` builds its lists once, when it loads, so rows added at runtime after that
 * wouldn't appear in the agreements, though `reasonFor` would see them. A sensitive row gets
 * "（敏感个人信息）" after its feature.
 */
export const dataUses: DataUse[] = [
  {
    feature: '以访客身份浏览',
    data: '系统随机分配的访客编号、您浏览的机构',
    purpose: '向您展示该机构的首页、课程和文章',
    without: '访客编号是打开首页所必需的，它不包含您的姓名、电话等身份信息',
    kept: '访客会话结束后六个月',
  },
  {
    feature: '注册账号',
    data: '手机号码、短信验证码、密码、昵称、机构的注册码',
    purpose: '为您创建账号，并把账号归入您的机构',
    without: '无法注册，您仍可以以访客身份浏览',
    kept: UNTIL_DELETION,
    partners: ['school', 'sms'],
  },
  {
    feature: '使用手机号码登录或者找回密码',
    data: '手机号码、短信验证码或者密码、手机品牌、系统类型、推送标识',
    purpose: '确认是您本人登录，识别异常登录，并把通知送到这部手机',
    without: '无法登录，您仍可以以访客身份浏览',
    kept: '登录记录保存六个月，其余至您注销账号',
    partners: ['sms', 'push'],
  },
  {
    feature: '使用微信登录',
    data: '微信授权的一次性凭证、微信用户标识、昵称和头像',
    purpose: '把您的微信与账号关联，使您不必输入密码',
    without: '您可以改用手机号码登录',
    kept: UNTIL_DELETION,
    partners: ['wechat'],
  },
  {
    feature: '编辑个人信息',
    data: '头像、昵称、性别、生日、所在地区',
    purpose: '让老师和同学认出您，并向您推荐附近的机构',
    without: '不影响学习',
    kept: UNTIL_DELETION,
    permission: 'camera',
    partners: ['school', 'storage'],
  },
  {
    feature: '加入机构和班级',
    data: '姓名、昵称、头像、手机号码、所属机构、报考方向、班级、学习顾问',
    purpose: '安排课程，向您展示课程表，让老师知道班里有谁',
    without: '无法进入班级学习',
    kept: WITH_COURSE,
    partners: ['school'],
  },
  {
    feature: '上课和复习',
    data: '用户编号，打开过的课程、课次和资料，观看进度，学习时长',
    purpose: '接续上次的学习，统计学时，生成学习报告和班级排名',
    without: '这些记录随学习产生，是提供课程服务所必需的',
    kept: WITH_COURSE,
    partners: ['school', 'storage', 'video'],
  },
  {
    feature: '听书',
    data: '用户编号，听过的书和听到的位置，喜欢的书，书架，会员有效期',
    purpose: '从上次停下的地方接着听，提供会员权益',
    without: '这些记录随听书产生，您可以随时删除历史记录和书架中的书',
    kept: '历史记录和书架至您删除它们，其余至您注销账号',
    partners: ['school', 'storage'],
  },
  {
    feature: '直播课上与老师对话',
    data: '您主动连麦时的声音',
    purpose: '让老师和同学听到您的发言；直播课录制成回放的，回放中包含您的发言',
    without: '您仍可以听课，并用文字参与互动',
    kept: WITH_COURSE,
    permission: 'microphone',
    partners: ['school'],
  },
  {
    feature: '与老师和同学聊天',
    data: '用户编号、昵称、头像，您发送的文字和图片，发送和阅读的时间',
    purpose: '把消息送到群里或者对方，向您提示未读消息，保存聊天记录',
    without: '您可以只上课，不参与聊天',
    kept: WITH_COURSE,
    permission: 'camera',
    partners: ['school', 'messaging'],
  },
  {
    feature: '作业、练习和考试',
    data: '答案、用时、得分、名次',
    purpose: '批改和讲解，展示班级排名，帮助老师了解您的掌握情况',
    without: '您可以只看课程，不做练习',
    kept: WITH_COURSE,
    partners: ['school'],
  },
  {
    feature: '向老师提问',
    data: '您写下的问题，附上的图片和提问时的课程画面，您的昵称和头像，您点赞、收藏的问题和搜索过的词',
    purpose: '由老师解答，并让其他学员也能看到问题和解答',
    without: '您仍可以查看已有的问题和解答',
    kept: WITH_COURSE,
    permission: 'camera',
    partners: ['school', 'storage'],
  },
  {
    feature: '每日打卡和学币任务',
    data: '打卡的日期、答案、得分和用时，完成的任务和所得的学币，以及您的昵称和头像',
    purpose: '统计坚持的天数和学币，展示排名，颁发证书',
    without: '不影响学习',
    kept: UNTIL_DELETION,
    partners: ['school'],
  },
  {
    feature: '线下课程签到',
    data: '签到时间、签到时的位置坐标和地址',
    purpose: '确认您到达上课地点，记录出勤',
    without: '您仍可以签到，签到记录中不包含地点',
    kept: WITH_COURSE,
    permission: 'location',
    partners: ['school', 'map'],
    isSensitive: true,
  },
  {
    feature: '评价课程和老师、参加讨论、发表评论',
    data: '星级、标签、文字、图片、发表时间，以及您的昵称和头像',
    purpose: '改进教学，并向其他学员展示您公开发表的评论',
    without: '不影响学习',
    kept: '至您删除该内容或者注销账号',
    permission: 'camera',
    partners: ['school', 'storage'],
  },
  {
    feature: '点赞老师的名片和机构的动态',
    data: '您的昵称和头像、点赞时间、向您分享的人',
    purpose: '统计点赞数，并在点赞列表中展示',
    without: '不影响学习',
    kept: UNTIL_DELETION,
    partners: ['school'],
  },
  {
    feature: '咨询师编辑自己的名片',
    data: '照片、姓名、职位、手机号码、微信号、自我介绍的文字和录音',
    purpose: '向学员和访客展示，方便他们联系您',
    without: '您可以不录音；没有照片和手机号码时名片无法发布',
    kept: UNTIL_DELETION,
    permission: 'microphone',
    partners: ['school', 'storage'],
  },
  {
    feature: '购买课程和报名活动',
    data: '微信用户标识，购买的商品和门票、金额、优惠券、下单和支付时间',
    purpose: '创建订单，完成支付，为您开通课程或者保留名额',
    without: '无法购买，您仍可以学习免费课程',
    kept: '至交易完成后三年',
    partners: ['school', 'wechat'],
  },
  {
    feature: '邮寄购买或兑换的商品',
    data: '收货人姓名、手机号码、收货地址',
    purpose: '把商品寄给您，并让您查看物流',
    without: '您仍可以购买和兑换不需要邮寄的商品',
    kept: '收货地址至您删除它，订单中的收货信息至订单完成后三年',
    partners: ['school'],
    isSensitive: true,
  },
  {
    feature: '签订课程的电子协议',
    data: '真实姓名、身份证号码',
    purpose: '确认协议由您本人签订',
    without: '您仍可以购买不需要签订协议的课程',
    kept: WITH_COURSE,
    partners: ['school'],
    isSensitive: true,
  },
  {
    feature: '写简历和申请职位',
    data: '姓名、性别、出生日期、手机号码、电子邮箱、所在城市，教育、工作和培训经历，期望的职位和城市，申请的职位和进度',
    purpose: '向您推荐合适的职位，并由机构的老师把您推荐给您所申请职位的用人单位',
    without: '您仍可以浏览职位，不影响学习',
    kept: '简历和求职期望至您注销账号，申请记录至申请结束后一年',
    partners: ['school'],
    isSensitive: true,
  },
  {
    feature: '参加岗位测评和在线面试',
    data: '姓名、工作年限、学历、就业状态，您的答题内容和用时，您用语音回答时的录音',
    purpose: '分析您与职位的匹配程度，并由机构的老师随推荐转告用人单位',
    without: '您仍可以浏览和申请不需要测评的职位',
    kept: '至申请结束后一年',
    permission: 'microphone',
    partners: ['school', 'storage'],
    isSensitive: true,
  },
  {
    feature: '选择工作城市',
    data: '您所在的城市；我们不保存位置坐标',
    purpose: '把您所在的城市列在最前面',
    without: '您可以从全部城市中选择',
    kept: '离开该页面后不再使用',
    permission: 'location',
    partners: ['map'],
    isSensitive: true,
  },
  {
    feature: '填写机构的问卷和表单',
    data: '您填写的内容，例如姓名、手机号码和报考意向，以及您的用户编号',
    purpose: '由机构了解您的需要，为您登记报名或者发放优惠',
    without: '无法提交该问卷或者表单，其他功能不受影响',
    kept: UNTIL_DELETION,
    partners: ['school'],
  },
  {
    feature: '参加拼团、好友助力和推广',
    data: '昵称、头像，参加的活动，邀请您和您邀请的人，所得的奖励和收益',
    purpose: '向同一活动的参加者展示进度和排名，并计算奖励',
    without: '您可以按原价购买，不参加活动',
    kept: '至活动结束后三年',
    partners: ['school', 'wechat'],
  },
  {
    feature: '钱包提现',
    data: '微信用户标识、提现的金额和时间',
    purpose: '把收益转到您的微信零钱',
    without: '收益留在您的钱包中',
    kept: '至提现完成后三年',
    partners: ['school', 'wechat'],
  },
  {
    feature: '向机构咨询',
    data: '称呼、手机号码、咨询内容',
    purpose: '由机构的老师与您联系并解答问题',
    without: '您可以拨打页面上的电话咨询',
    kept: '咨询结束后一年',
    partners: ['school'],
  },
  {
    feature: '预约成绩查询',
    data: '姓名、身份证号码、报考省市',
    purpose: '在成绩公布后查到您的成绩并通知您',
    without: '您仍可以在考试机构的网站自行查询',
    kept: '至该次考试的成绩查询结束',
    partners: ['school'],
    isSensitive: true,
  },
  {
    feature: '提出意见和建议',
    data: '用户编号、您写下的内容',
    purpose: '了解问题并加以改进',
    without: '不影响学习',
    kept: '处理完毕后一年',
    partners: ['school'],
  },
  {
    feature: '联系在线客服',
    data: '用户编号、所属机构、对话内容',
    purpose: '把您接入负责您的老师，并解答问题',
    without: '您可以改用电话联系',
    kept: '对话结束后一年',
    partners: ['school', 'service'],
  },
  {
    feature: '保存海报和图片',
    data: '您选择保存的图片；我们不读取相册中的其他内容',
    purpose: '把图片写入您的相册',
    without: '您仍可以在应用内查看图片',
    kept: '只保存在您的手机上',
    permission: 'writePhotosAlbum',
  },
  {
    feature: '下载讲义、音频和课程',
    data: '下载的文件和下载记录',
    purpose: '使您在没有网络时也可以学习',
    without: '您仍可以在线学习',
    kept: '只保存在您的手机上，至您删除文件或者卸载本软件',
    partners: ['storage'],
  },
  {
    feature: '分享页面和海报',
    data: '您的用户编号、学习顾问、分享的页面；海报上还有您的昵称和头像',
    purpose: '使您的朋友打开同一个页面，并统计分享带来的访问',
    without: '不分享不影响其他功能',
    kept: '一年',
    partners: ['school', 'wechat'],
  },
  {
    feature: '打开他人分享的页面',
    data: '分享人、打开的页面和时间；登录后还有您的用户编号、昵称和手机号码',
    purpose: '把您带到分享的页面，并由分享所属的机构为您服务',
    without: '您可以不通过分享链接，直接打开本软件',
    kept: '一年',
    partners: ['school'],
  },
  {
    feature: '接收通知',
    data: '推送标识、通知的内容、是否点开',
    purpose: '提醒您上课、交作业和查看回复',
    without: '您仍可以在应用内查看全部消息，但可能错过上课提醒',
    kept: '一年',
    permission: 'notifications',
    partners: ['push'],
  },
  {
    feature: '打开机构的网页',
    data: '登录凭证、用户编号、机构编号',
    purpose: '使您在机构的题库、电子书等网页中不必重新登录；其他网站得不到这些信息',
    without: '您需要在网页中重新登录',
    kept: '网页关闭后不再使用',
    partners: ['school'],
  },
  {
    feature: '统计和改进',
    data: '用户编号、姓名或者昵称、手机号码、所属机构，打开的页面、停留时长和点击的按钮',
    purpose: '了解哪些内容有用、哪里出了故障，并使学习顾问能够及时帮助您',
    without: '在您同意本政策之前，我们不作这类记录',
    kept: '一年，此后只保留不能识别您的汇总结果',
    partners: ['school', 'statistics'],
  },
]

/** What the user reads while the phone asks for a permission. */
export function reasonFor(asked: PermissionKey): string {
  // Rows without a permission have `undefined` here and never match. The matches keep the order of
  // the rows: "location" gives "线下课程签到" and "选择工作城市".
  const features = dataUses.filter(({ permission }) => permission === asked).map(({ feature }) => feature)
  // For "location" this reads "用于线下课程签到、选择工作城市。不允许时，您仍可以签到和选择城市，签到记录中不包含地点。" The consequence comes
  // from the permission, not from a row, as one sentence has to cover all its features. Each
  // permission needs at least one row, or the text would begin with "用于。".
  return `用于${features.join('、')}。不允许时，${permissions[asked].without}。`
}
