import type * as api from '../../src/service/api/personal.ts'
import { toUserInfo } from '../model/people.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'

export const profileRoutes: Routes = {
  'GET /my/info': endpoint<typeof api.getMyInfo>(({ db, user }) => {
    const { id, nickName = '', phoneNumber, avatarImageKey, isAssistant } = toUserInfo(db, user)
    const { university, faculty, schoolNo } = user
    return { id, nickName, phoneNumber, avatarImageKey, isAssistant, university, faculty, schoolNo }
  }),
  'POST /my/updateinfo': endpoint<typeof api.updateMyInfo>(({ body, user }) => {
    if (!body.nickName?.trim()) throw new ApiError(400, '请输入姓名')
    const { nickName, university, faculty, schoolNo, avatarImageKey } = body
    return (
      Object.assign(user, { nickName, university, faculty, schoolNo, avatarImageKey }) && {
        nickName,
        avatarImageKey,
      }
    )
  }),
}
