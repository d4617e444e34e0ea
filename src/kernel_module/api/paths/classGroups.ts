/*
 * Holds the response types and gateway paths for the staff's side of class chats: groups by
 * subject, their members, mentions and prepared texts. The types exist only for the compiler, as a
 * cast to `Path` leaves a plain string. Nothing compares a response with its interface, so a
 * caller has to cope with absent optional fields.
 */
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { ChatMember } from './messaging'

/** A class that a notice can be about. */
export interface ClassChoice {
  id: string
  className: string
}

/** A student in the staff's chats. */
export interface StudentContact {
  id: string
  stuName?: string
  nickName?: string
  photo?: string
  telphone?: string
  oname?: string
}

/** A subject with its class groups. */
export interface SubjectGroups {
  subjectId: string
  subjectName: string
  /**
   * May be absent, which isn't an empty array: loops over the groups need a fallback.
   */
  children?: {
    id: string
    orgName: string
    planclassesName: string
    avatar?: string
    /** whether somebody has mentioned this member of the staff */
    isAt?: Flag
    statesQuiet?: Flag
  }[]
}

/** A prepared text for the staff's chats. Placeholders such as "${className}" are filled in. */
export interface Phrase {
  id: string
  content: string
}

export interface HeadTeacher {
  photo?: string
  /** also the sender of the teacher's messages */
  userId: string
}

/**
 * The response is the bare id, not a record that contains it.
 */
export const getGroupId = '/b/classes/ss/classesGroup/getGroupId' as Path<string>
export const getGroupList = '/b/classes/ss/classesGroup/list' as Path<SubjectGroups[]>
export const muteAllMembers = '/b/classes/ss/classesGroup/update/statesQuiet'
/**
 * A list despite the singular name. It may be empty, so check the first entry before using its
 * `userId`.
 */
export const getPlanclassesHeadTeacher = '/b/classes/ss/classesGroupMember/headTeacher/list' as Path<
  HeadTeacher[]
>
/**
 * Members come in pages, while `getStudentInfoByIds` gives one plain array.
 */
export const getAllMemberList = '/b/classes/ss/classesGroupMember/list' as Path<Paged<ChatMember>>
export const getStudentInfoByIds = '/b/classes/ss/classesGroupMember/stu/list' as Path<StudentContact[]>
export const getLastReadTime = '/b/classes/ss/classesGroupMember/update/lastReadTime'
export const closePersonChat = '/b/classes/ss/classesGroupMember/update/statesClose'
/**
 * Differs from the path of `muteAllMembers` only in `classesGroupMember` instead of
 * `classesGroup`, so the two are easily confused.
 */
export const kickGroupMember = '/b/classes/ss/classesGroupMember/update/statesQuiet'
export const getGroupClassesList = '/b/classes/ss/classesSubjectGroup/group' as Path<ClassChoice[]>
export const getSubjectClassesList = '/b/classes/ss/classesSubjectGroup/subject' as Path<ClassChoice[]>
export const saveGroupAtMessage = '/b/classes/ss/groupAt'
export const readGroupAtMessage = '/b/classes/ss/groupAt/read'
export const getMyTalkSkillList = '/b/classes/ss/speechcraft/catalogList'
export const deleteMySpeechcraft = '/b/classes/ss/speechcraft/delete'
export const importMyTalkSkillList = '/b/classes/ss/speechcraft/import'
export const insertMySpeechcraft = '/b/classes/ss/speechcraft/insert'
export const getMyTalkSkillListByCatalog = '/b/classes/ss/speechcraft/list'
/**
 * Of the speechcraft paths, only this one has a response type. Results of the others are `unknown`
 * until the caller narrows them.
 */
export const getAllMyTalkSkillList = '/b/classes/ss/speechcraft/list/all' as Path<Phrase[]>
export const getAllOfficalTalkSkillList = '/b/classes/ss/speechcraft/official/catalogList'
export const getOfficalTalkSkillListByCatalog = '/b/classes/ss/speechcraft/official/list'
