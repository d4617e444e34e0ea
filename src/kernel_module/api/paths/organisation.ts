import type { Path } from '../path'
import type { AreaRecord } from './marketing'
import type { Labels } from './material'
import type { Paged } from '../../utils/util'
import { addressOf, settings } from '../../common/settings'

const webHost = addressOf(settings.webHost)

export interface OrgBrand {
  logo?: string
  supportName?: string
}

/** What a mini-program code opens. `route` and `query` are encoded as in a share link. */
export interface MiniShare {
  licenseCode: string
  handUserId: string
  recommendId: string
  route: string
  query: string
  regType: string
  relationId: string
  shareId: string
}

export interface MiniCode {
  /** the URL of the code's picture */
  qrcodeUrl: string
  shareId: string
}

/** A school in the list of schools nearby. */
export interface NearbyOrg {
  oname: string
  orgUrl?: string
  mobile?: string
  provinceName?: string
  cityName?: string
  areaName?: string
  address?: string
}

// Organisations
export const GETAPPCHECKSTATUSVERSION = '/b/org/version/getAppVersion'
export const getOrgList = '/b/org/wxmp/org/list'
export const addEvaluationForTeacher = '/org/addEvaluationForTeacher'
export const REXIPROCALADVICE = '/org/advice'
export const buryingPoint = '/org/buryingPoint'
export const dictSalary = '/org/dict/parent/salary' as Path<Labels>
export const getCurStuOrg = '/org/getCurStuOrg'
export const getWebstat = '/org/getOrgBrand' as Path<OrgBrand>
export const getOrgVideoAndText = '/org/getOrgInfo'
export const getOrgTeachers = '/org/getOrgTeachers'
export const getRecommendProducts = '/org/getRecommendProducts'
export const getTeacherInfo = '/org/getTeacherInfo'
export const getSystemVersion = '/org/getVersion'
export const getWechatMiniQrcodeUrl = '/org/getWechatMiniQrcodeUrl' as Path<MiniCode>
export const getWechatMiniShareInfo = '/org/getWechatMiniShareInfo' as Path<MiniShare>
export const likeUserLabel = '/org/likeUserLabel'
export const MODIFYPASS = '/org/modifyPass'
export const CHANGEFACE = '/org/modifyUserInfo'
export const MODIFYUSERINFO = '/org/modifyUserInfo'
export const MODIFYWEIXINUSERINFO = '/org/modifyWeixinUserInfo' as Path<string>
export const getByGroupCode = '/org/sysType/getByGroupCode?groupCode=courseType'

// Shared look-ups
export const getPlanclassesState = '/b/base/dict/list/wxappPlanclassesState'
export const stuTree = '/b/rspm/wep/stuTree/'
export const geoArea = '/p/security/feign/geoArea/children' as Path<AreaRecord[]>
export const supplierClassesType = '/p/security/web/dictJoin/feign/list/supplierClassesType'
export const getImClassVoByPlanclassesId = '/s/job/learnServe/getImClassVoByPlanclassesId'

export const getOrgPageDetail = '/p/security/web/org/getOrgPageDetail' as Path<Paged<NearbyOrg>>

// Uploads
export const upload = '/oss/oss/wxUpload'
export const uploadVoice = '/wx/uploadVoice'

// On the public web host
export const getLiveAuth = webHost + '/weixinApi.html?getLiveAuth'
export const GET_VIDEO_BY_VIDEO_ID = webHost + '/weixinApi.html?getVodByVideoId&vid='
export const getSalaryDict = '/b/base/dict/parent/salary' as Path<Labels>
export const getFormConfig = '/p/wxapp/config/form' as Path<{ feedbackFormId?: string }>
