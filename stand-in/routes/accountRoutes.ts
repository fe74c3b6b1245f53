import { ApiError, type Routes } from '../route.ts'

export const accountRoutes: Routes = {
  'GET /user/info': ({ visitor }) => visitor ?? {},
  'POST /account/login': ({ db, body, signIn }) => {
    const { userName, password } = body as { userName: string; password: string }
    const account = db.accounts.find(one => one.userName === userName && one.password === password)
    if (!account) throw new ApiError(400, '用户名或密码不正确')
    signIn(account)
  },
}
