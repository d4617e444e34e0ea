import { config } from '../common/config'

/** A teacher's photo; whoever has none is shown by the same picture everywhere. */
export const teacherPhoto = (photo?: string | null): string =>
  photo || `${config.ossRESSrc}/data/img/defaultTeacherPhoto.png`
