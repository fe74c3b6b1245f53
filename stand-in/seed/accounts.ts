import type { UserType } from '../../src/service/api/account.ts'
import { hashPassword } from '../model/passwords.ts'

/** Everybody in the demo has this one. */
export const DEMO_PASSWORD = 'Abc123!x'
const passwordHash = hashPassword(DEMO_PASSWORD)

export interface Account {
  id: number
  userName: string
  /** "" for people who sign in by phone or WeChat only. */
  passwordHash: string
  /** The next sign-in by password leads to a new password, not to a session. */
  mustChangePassword?: boolean
  /** "" when none is bound. */
  phoneNumber: string
  userType: UserType
  nickName: string
  /** A student's number at school, known from the first class on, or that of a teacher as staff. */
  schoolNo?: string
  university?: string
  faculty?: string
  /** A teacher whose certification has been confirmed. */
  isConfirmed: boolean
  avatarImageKey: string
  weixin?: Proof['weixin']
  /** When the number was last changed, in milliseconds since 1970. */
  phoneChangedAt?: number
  /** Nobody signs in any more; classes and discussions still look the person up. */
  isClosed?: boolean
  /** The device that a guest's account belongs to. */
  deviceId?: string
}

type Person = [id: number, userName: string, nickName: string, userType: UserType]
const people: Person[] = [
  [5, 'lin', '林小满', 'student'],
  [7, 'wang', '王老师', 'teacher'],
  [8, 'chen', '陈助教', 'teacher'],
  [9, 'zhao', '赵编辑', 'teacher'],
  [11, 'sun', '孙一鸣', 'student'], // in no class
  [12, 'zhou', '周若溪', 'teacher'], // writes book 12
  [13, 'xu', '许文博', 'teacher'], // isn't certified yet
  [14, 'he', '何静', 'teacher'], // waits to be certified
  [15, 'hao', '郝建国', 'teacher'], // has been turned down
]
const classmates = `
周晓晴 吴哲宇 郑书妍 何子墨 许诺 杨景行 宋佳音 唐知远 韩雨薇 冯一凡
邓梓涵 曹沐阳 彭思远 曾静姝 萧远山 田若彤 董承泽 潘星辰 袁清越 蒋一诺
蔡晨曦 余嘉树 杜若飞 叶知秋 程安然 魏子昂`
classmates
  .trim()
  .split(/\s/)
  .forEach((nickName, n) => people.push([21 + n, `student${21 + n}`, nickName, 'student']))

/** What some have told of themselves. */
const schools: Record<string, Pick<Account, 'university' | 'faculty' | 'schoolNo'>> = {
  lin: { university: '东江信息职业技术学院', faculty: '信息工程学院', schoolNo: '20260005' },
  wang: { university: '东江信息职业技术学院', faculty: '信息工程学院', schoolNo: 'T0207' },
  zhou: { faculty: '计算机学院' },
}

/** One has moved here from an older school, one hasn't told theirs. */
const getSchoolNo = (id: number) => (id === 25 ? undefined : id === 23 ? '998' : String(20_260_000 + id))

/** Phone numbers end in the account's id: lin has 13800000005. */
const makeAccount = ([id, userName, nickName, userType]: Person): Account => ({
  id,
  userName,
  nickName,
  userType,
  passwordHash,
  phoneNumber: String(13_800_000_000 + id),
  isConfirmed: userType === 'teacher' && (id < 13 || id > 15),
  avatarImageKey: `portrait/${userName}.svg`,
  ...(id > 20 && { schoolNo: getSchoolNo(id) }),
  ...schools[userName],
  weixin: userName === 'lin' ? { openId: 'wx-lin', nickName: '小满' } : undefined,
})

/** Whom the phone's carrier or WeChat has told apart. */
export interface Proof {
  phoneNumber?: string
  weixin?: { openId: string; nickName: string }
}

export interface Session {
  userId: number
  /** Milliseconds since 1970; 0 once it has been revoked. */
  endsAt: number
  refreshToken?: string
}

export interface SmsCode {
  phoneNumber: string
  type: string
  code: string
  sentAt: number
}

export const seedAccounts = () => ({
  accounts: people.map(makeAccount),
  /** By access token, which browsers carry as a cookie. Calls that carry none belong to session "". */
  sessions: {} as Record<string, Session>,
  /** Tickets of passed captchas that haven't been used yet, each with its random text. */
  captchaTickets: {} as Record<string, string>,
  /** Codes that haven't been used yet, the newest first. */
  smsCodes: [] as SmsCode[],
  /** Who has proved their old number, by the token that lets them bind a new one. */
  verifyTokens: {} as Record<string, { userId: number; issuedAt: number }>,
  /** By the text that stands for them: a WeChat code, a carrier's token, a token to register with. */
  proofs: {} as Record<string, Proof>,
  /** Times of wrong guesses, by what was guessed at. */
  wrongGuesses: {} as Record<string, number[]>,
})
