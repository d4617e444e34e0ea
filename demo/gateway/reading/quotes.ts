/** One quote per day. "|" starts a new line. `scenery` chooses the picture. */
export const dailyQuotes = [
  { text: '不必等到准备好|先翻开第一页', scenery: '晨光' },
  { text: '慢慢来|比较快', scenery: '山路' },
  { text: '今天背不下来的|明天会认出你', scenery: '灯塔' },
  { text: '照顾别人之前|先喝一口水', scenery: '茶歇' },
]
