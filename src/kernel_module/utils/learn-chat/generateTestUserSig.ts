import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import { config } from '../../common/config'
import { log } from '../../tools/log'

export interface UserSigResult {
  sdkappid: number
  userSig: string
}

/** The user's credentials for the messaging service. After a failure, the signature is empty and the login fails. */
export async function genTestUserSig(): Promise<UserSigResult> {
  try {
    const { sdkAppId, userSig } = (await getAction(globel.timInfo, {}, { isSilent: true }))!
    return { sdkappid: Number(sdkAppId), userSig }
  } catch {
    log.warn('Tim-Log-Error：获取聊天凭证')
    return { sdkappid: config.imAppId, userSig: '' }
  }
}
