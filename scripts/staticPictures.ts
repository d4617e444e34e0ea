/*
 * Works out which pictures the static host must have, from two sources. Names that the app puts
 * together at run time are listed by hand in `composed`, and complete paths are found by searching
 * the code in `src`. The same search finds the templates of the composed names, and
 * `staticPictures` throws if a template fits none of the listed pictures. Folders are read
 * relative to the working directory.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { emojiList } from '../src/kernel_module/utils/learn-chat/emojiList'

/** Pictures whose names the app puts together, by folder. The type is .png unless given. */
const composed = (brandFolder: string): Record<string, string> => ({
  '': 'no1 no2 no3',
  app: `active-bg active-end attach attach-mini audio-mini distribution doc doc-mini ebook-mini exam exam-mini friendsHelp
    interview-mini knowRemark-mini product-end product-start puzzlePiece sale sand-mini topic-mini video-mini web-mini`,
  certificate: 'certificate-bg days-logo like-logo',
  common: 'coupon-blg couponUse-blg',
  'drawable-xxxhdpi': `ic_behave_top1 ic_behave_top2 ic_behave_top3 ic_book_audio ic_interview ic_interview2 ic_new_doc
    ic_new_e_book ic_new_exam ic_new_topic ic_new_video ic_pdf ic_quiz_right ic_quiz_unsolved ic_quiz_wrong
    ic_res_knowremark ic_sand`,
  emoji: emojiList.flatMap((page) => page.map(({ url }) => url)).join(' '),
  [`guide/${brandFolder}`]: 'image_guide_1.jpg image_guide_2.jpg image_guide_3.jpg',
  icon: 'puzzle4 puzzle5 puzzle6 tag-icon-0 tag-icon-1 tag-icon-2 tag-icon-3 tag-icon-4',
  learn: `attach champion compeleted doc exam finished forecast-score learn-progress learn-rightRate lock month_bg_locked
    month_bg_unlocked red-preview red-report red-task red-tip second-place sign sign-sucess third-place unfinished
    week_bg_locked week_bg_unlocked`,
  [`login/${brandFolder}`]: 'bg_login',
  [`logo/${brandFolder}`]: 'ic_logo vrdLogo',
  market: `disb-label distribution-bg disbu-share.jpg disbusi-share.jpg integral-share.jpg invite-icon poster-icon promotion
    promotion-icon`,
  'new-index': 'address_orange audio_0 audio_1 audio_2 good good_gray phone weixin',
  'new-learn': 'day_practice month_practice week_practice',
  'norvet-poster': 'pengyouquan weixin',
  occupationLibrary: 'pdf ppt word xlsx',
  productDetails: 'friend-no friend-yes',
  punch: 'one three two',
  'seek-chat': 'back call wechat',
  tim: `dakailv daokelv datixueyuanshu kecishu kecizongshu quekeshu shichang tingkejilu wankelv weidushu weiwankeshu xiaoxishu
    xueyuanrenshu xueyuanshu zhengquelv`,
  user: 'member-bg member-icom member-none member-top',
  'user/dobuleTweleve': `anchor-ActivityBanner anchor-EbookList anchor-IntegralList anchor-JobList anchor-JobLiveList
    header headerTitle select-ActivityBanner select-EbookList select-IntegralList select-JobList select-JobLiveList share
    subTitle`,
})

/**
 * A `${…}` counts as part of a path as long as the expression has no closing brace of its own.
 * With the `g` flag, `match` returns the whole paths, or null if a file has none.
 */
const PATH = /static\/(?:[\w./-]|\$\{[^}]*\})+\.(?:png|jpg|gif)/g

/** The paths in the app's code. Those of families contain "${…}". */
function pathsInCode(): string[] {
  // `recursive` also lists folders, which the filter for file types drops along with tests and
  // paths that start with `development`.
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  return files
    .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file) && !file.startsWith('development'))
    .flatMap((file) => readFileSync(`src/${file}`, 'utf8').match(PATH) ?? [])
}

/** Lists the app's own pictures, which its static host must have. `brandFolder` is the brand's `staticCode`. */
export function staticPictures(brandFolder: string): string[] {
  // A name with a dot keeps its type: in `market`, `disbu-share.jpg` stays as it is, while
  // `poster-icon` becomes `static/imgs/market/poster-icon.png`. The empty folder adds no slash:
  // `static/imgs/no1.png`.
  const named = Object.entries(composed(brandFolder)).flatMap(([folder, names]) =>
    names
      .split(/\s+/)
      .map((name) => `static/imgs/${folder && `${folder}/`}${name}${name.includes('.') ? '' : '.png'}`),
  )
  const [families, fixed] = [true, false].map((isFamily) =>
    pathsInCode().filter((path) => path.includes('${') === isFamily),
  )
  for (const family of families) {
    // For example, `tag-icon-${n}.png` becomes a pattern that accepts `tag-icon-0.png`. One listed
    // picture is enough for a family, so the check can't tell whether the family is complete.
    const pattern = new RegExp(`^${family.replaceAll(/\$\{[^}]*\}/g, '[\\w/-]+')}$`)
    if (!named.some((path) => pattern.test(path)))
      throw new Error(`Add the pictures "${family}" to scripts/staticPictures.ts`)
  }
  // The set is needed because a picture can be listed by hand and also occur in the code as a
  // complete path.
  return [...new Set([...named, ...fixed])].toSorted()
}
