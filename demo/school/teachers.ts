import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import type { Org } from './orgs'
import { portrait, type Sex, teacherId, teacherPhone } from './people'
import { teacherSeeds } from './people/teachers'

/** A teacher's public profile. The teacher's account has the same id. */
export interface Teacher {
  id: string
  name: string
  sex: Sex
  photo: string
  position: string
  labelList: string
  intro: string
  /** The recorded introduction. `voiceLength` is in seconds. */
  voice: string
  voiceLength: number
  mobile: string
  wechat: string
}

export const teachersOf = kept((org: Org): Teacher[] =>
  teacherSeeds[org.ocode].map(({ name, sex, position, labels, intro, voiceLength = 0 }, at) => ({
    id: teacherId(org.ocode, at),
    name,
    sex,
    position,
    labelList: labels.join(','),
    photo: portrait({ name, sex }, 'teacher'),
    intro: introduction(name, sex, intro),
    voice: voiceLength ? `/cdn/data/voice/${encodeURIComponent(name)}-${voiceLength}s.mp3` : '',
    voiceLength,
    mobile: teacherPhone(org.ocode, at),
    wechat: `${org.ocode}-teacher${at + 1}`,
  })),
)

/** HTML as editors write it: with wide pictures, and a script that the app must not run. */
const introduction = (name: string, sex: Sex, paragraphs: string[]) =>
  `<section style="font-size:14px">${paragraphs.map((text) => `<p>${text}</p>`).join('')}
<p><img src="${picture('classroom', sex, 'teacher', name)}" style="width:1200px" /></p></section>
<script>document.title = '${name}'</script>`

/** Finds a teacher by the name in the school's records, or by the name that the teacher has changed it to. */
export function teacher(org: Org, name: string): Teacher {
  const at = teacherSeeds[org.ocode].findIndex((seed) => seed.name === name)
  const found = teachersOf(org)[at] ?? teachersOf(org).find((one) => one.name === name)
  if (!found) throw new Error(`${org.oname} has no teacher named "${name}"`)
  return found
}
