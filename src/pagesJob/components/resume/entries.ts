import { globel } from '@/kernel_module/api/globel'
import type { EducationEntry, TrainingEntry, WorkEntry } from '@/kernel_module/api/paths'
import type { Path } from '@/kernel_module/api/path'

interface Row<Field> {
  kind: 'date' | 'time' | 'text' | 'long' | 'education'
  name: Field
  label: string
  placeholder?: string
  /** for a period: the field of its last day */
  until?: Field
}

/** How to edit the entries of one of the résumé's lists. */
export interface EntryKind<Field extends string = string> {
  path: Path<Partial<Record<Field, unknown>>>
  /** the list's field in the résumé */
  list: 'stuEducationInfoVoList' | 'stuWorkInfoVoList' | 'stuTrainInfoList'
  rows: readonly Row<Field>[]
  /** messages for empty fields, in the order in which they are checked */
  complaints: Record<Field, string>
  /** the endpoint also expects the id in the request body */
  sendsId: boolean
  /** the buttons' names in analytics */
  tapNames: { save: string; remove: string }
}

/** Checks that the field names exist in the record's type. */
const kindOf = <Entry extends { id: string }>(kind: EntryKind<keyof Omit<Entry, 'id'> & string>) =>
  kind as EntryKind

export const entryKinds = {
  education: kindOf<EducationEntry>({
    path: globel.educationInfo,
    list: 'stuEducationInfoVoList',
    rows: [
      { kind: 'date', name: 'graduateDate', label: '毕业时间' },
      { kind: 'text', name: 'schoolName', label: '学校名称', placeholder: '点击输入学校名称' },
      { kind: 'text', name: 'major', label: '所学专业', placeholder: '点击输入所学专业' },
      { kind: 'education', name: 'education', label: '学历' },
    ],
    complaints: {
      graduateDate: '请选择毕业时间',
      schoolName: '请输入学校名称',
      major: '请输入所学专业',
      education: '请选择学历',
    },
    sendsId: true,
    tapNames: { save: 'educationSave', remove: 'educationDelete' },
  }),
  work: kindOf<WorkEntry>({
    path: globel.resumeWorkInfo,
    list: 'stuWorkInfoVoList',
    rows: [
      { kind: 'time', name: 'startDate', until: 'endDate', label: '工作时间' },
      { kind: 'text', name: 'companyName', label: '公司名称', placeholder: '点击输入公司名称' },
      { kind: 'text', name: 'jobName', label: '职位名称', placeholder: '点击输入职位名称' },
      { kind: 'long', name: 'jobContent', label: '工作内容', placeholder: '点击输入工作内容' },
    ],
    complaints: {
      companyName: '请输入公司名称',
      jobName: '请输入职位名称',
      startDate: '请输入开始时间',
      endDate: '请输入结束时间',
      jobContent: '请输入工作内容',
    },
    sendsId: true,
    tapNames: { save: 'workExperienceSave', remove: 'workExperienceDelete' },
  }),
  training: kindOf<TrainingEntry>({
    path: globel.resumeTrainInfo,
    list: 'stuTrainInfoList',
    rows: [
      { kind: 'time', name: 'startDate', until: 'endDate', label: '培训时间' },
      { kind: 'text', name: 'orgName', label: '机构名称', placeholder: '点击输入机构名称' },
      { kind: 'text', name: 'trainName', label: '培训名称', placeholder: '点击输入培训名称' },
      { kind: 'long', name: 'trainContent', label: '培训内容', placeholder: '点击输入培训内容' },
    ],
    complaints: {
      startDate: '请选择开始时间',
      endDate: '请选择结束时间',
      trainName: '请填写培训名称',
      orgName: '请填写机构名称',
      trainContent: '请填写培训内容',
    },
    sendsId: false,
    tapNames: { save: 'trainingRecordSave', remove: 'trainingRecordSave' },
  }),
}
