/*
 * Lists posters together with the data to show them with. An entry pairs a name with a dynamic
 * import and, where the poster needs them, a function that makes its props. No poster is imported
 * and no form is requested until `load` or `props` is called. Some props are fixed objects
 * declared here, while the form is a real record from the backend. Entries built with `alone`
 * carry their data inside `load`, so they have no `props`.
 */
import type { PosterCode } from '@/components/share-pop/share-pop.vue'
import type { loadedPop } from '@/components/share-pop/loadedPop'
import { posterPop } from '@/components/share-pop/posterPop'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { consultantOf } from '@/kernel_module/utils/share/sharer'

export interface Sample {
  name: string
  /**
   * Taken from the parameter of `loadedPop`, so an entry stops compiling if that function expects
   * another kind of loader.
   */
  load: Parameters<typeof loadedPop>[0]
  /** the props that its page would pass, loaded from the backend if they matter */
  props?: () => object | Promise<object>
}

/**
 * The view type that `posterPop` accepts for these type arguments. `alone` casts to it, because
 * its loaders promise only a default export of unknown type.
 */
type PosterView = Parameters<typeof posterPop<object, PosterCode>>[0]

/**
 * Chinese names have to be encoded in a URL. The group goes in unchanged: `('logo', 'zhixing')`
 * gives `/cdn/data/img/logo/zhixing.png`.
 */
const pictureOf = (group: string, name: string) => `/cdn/data/img/${group}/${encodeURIComponent(name)}.png`

/** For posters that their pages open without a sheet: wraps them in one, which loads the code. */
const alone = (load: () => Promise<{ default: unknown }>, data: () => object) => async () => {
  const { default: view } = await load()
  const pop = posterPop<object, PosterCode>(view as PosterView, [], () => ({
    target: () => ({ route: $mRoutesConfig.PAGE_HOME }),
    // The sample data is spread last, so it wins over a field of the same name in `code`.
    poster: (code) => ({ ...code, ...data() }),
  }))
  // Has the shape of an imported module, so `load` gives the same kind of result here as with a
  // plain `import()`.
  return { default: pop }
}

async function form() {
  // The response may be null, hence the empty object. Without any form, `item` is undefined.
  const { records = [] } = (await getAction(globel.getFromPageList, { current: 1, size: 1 })) ?? {}
  return { item: records[0] }
}

const theme = {
  themeId: '1',
  name: '每天十道护理题',
  cover: pictureOf('cover', '每天十道护理题'),
  punchDay: 7,
}
const book = {
  id: '1',
  title: '夜班护士手记：在凌晨三点的走廊里',
  brief: '写给每一个在深夜里守着别人的人',
  coverImgUrl: pictureOf('book', '夜班护士手记'),
}
const news = {
  id: '1',
  title: '知行岭职业学堂与临溪区人民医院共建实训基地',
  cover: pictureOf('article', '共建实训基地'),
}
const room = { id: '1', title: '护士长带你看病房', cover: pictureOf('live', '护士长带你看病房'), type: 2005 }

const article = {
  tagsTab: '面试 | 简历',
  posterName: '面试官最想听到的，不是你背下来的答案',
  abstractInfo:
    '你怎样把一件小事做好，比你记住了多少条规定更能说明你是谁。六个真实的例子，说明怎样准备自我介绍，怎样回答“你的缺点是什么”，以及在被问到薪资的时候，怎样把话题带回到你能做什么上来，并且给出一份可以照着练的清单。',
  orgLogo: pictureOf('logo', 'zhixing'),
  orgShortName: '知行岭',
}

const group = {
  title: '快来帮我助力一下',
  name: '护士资格考试冲刺班三十天全程陪伴',
  coverImgUrl: pictureOf('cover', '护士资格考试冲刺班'),
  originalPrice: 199,
  type: '拼团价：',
}

export const posterSamples: Sample[] = [
  {
    name: 'examSharePop',
    load: () => import('@/pagesLearn/components/exam-share/exam-share-pop.vue'),
  },
  {
    name: 'FormSharePop',
    load: () => import('@/pagesForm/components/poster-pop/formSharePop'),
    props: form,
  },
  {
    name: 'punchSharePop',
    load: () => import('@/pagesPunch/components/poster-pop/punchSharePop'),
    props: () => ({ item: theme }),
  },
  {
    name: 'liveRoomSharePop',
    load: () => import('@/pagesJob/components/poster-pop/liveRoomSharePop'),
    props: () => ({ item: room }),
  },
  {
    name: 'ebookSharePop',
    load: () => import('@/pagesJob/components/poster-pop/ebookSharePop'),
    props: () => ({ item: book }),
  },
  {
    name: 'cardSharePop',
    load: () => import('@/components/share-pop/cardSharePop'),
    // Evaluated when the props are requested, so it uses the consultant of that moment and not of
    // the import.
    props: () => ({ teacherId: consultantOf(), regType: REG_TYPE.card }),
  },
  {
    name: 'orgDynamicSharePop',
    load: () => import('@/components/share-pop/orgDynamicSharePop'),
    props: () => ({ item: news }),
  },
  {
    name: 'punchPoster',
    load: alone(
      () => import('@/pagesPunch/components/poster/punchPoster'),
      () => ({ coverImgUrl: pictureOf('scenery', '晨光'), fromStartDay: 12 }),
    ),
  },
  {
    name: 'articlePoster',
    load: alone(
      () => import('@/pagesJob/components/poster/articlePoster'),
      () => article,
    ),
  },
  {
    name: 'puzzlePoster',
    load: alone(
      () => import('@/pagesCourse/components/poster/puzzle-poster.vue'),
      () => group,
    ),
  },
]
