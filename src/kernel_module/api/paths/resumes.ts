import type { Path } from '../path'
import type { Expectation } from './job'

export interface BasicInformation {
  id?: string
  fullName?: string
  sex?: string
  birthDate?: string
  /** calculated by the backend */
  age?: number | string
  city?: string
  telphone?: string
  email?: string
  introduce?: string
}

export interface EducationEntry {
  id: string
  graduateDate?: string
  schoolName?: string
  major?: string
  /** a code of the dictionary "education" */
  education?: number | string
}

export interface WorkEntry {
  id: string
  companyName?: string
  jobName?: string
  startDate?: string
  endDate?: string
  jobContent?: string
}

export interface TrainingEntry {
  id: string
  orgName?: string
  trainName?: string
  startDate?: string
  endDate?: string
  trainContent?: string
}

export interface ResumeRecord {
  baseInfoVo?: BasicInformation
  expectationVo?: Pick<Expectation, 'city' | 'stationTag'>
  stuEducationInfoVoList?: EducationEntry[]
  stuWorkInfoVoList?: WorkEntry[]
  stuTrainInfoList?: TrainingEntry[]
  introduce?: string
}

// Each path also accepts new entries. With an entry's id at its end, it reads or updates that entry.
export const preview = '/b/job/wxapp/resume/baseInfo/preview' as Path<ResumeRecord>
export const basicInfor = '/b/job/wxapp/resume/baseInfo' as Path<BasicInformation>
export const educationInfo = '/b/job/wxapp/educationInfo' as Path<EducationEntry>
export const resumeWorkInfo = '/b/job/wxapp/resumeWorkInfo' as Path<WorkEntry>
export const resumeTrainInfo = '/b/job/wxapp/resumeTrainInfo' as Path<TrainingEntry>
