import { config } from '../common/config'

/** The teacher's photo, or the default picture. */
export const teacherPhoto = (photo?: string | null): string =>
  photo || `${config.ossRESSrc}/data/img/defaultTeacherPhoto.png`
