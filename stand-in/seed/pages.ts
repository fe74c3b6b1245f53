/*
 * Builds the starting text of the operators' pages as strings under fixed names, next to an empty
 * list for feedback. The long agreements go through `write`, which cuts sections at line breaks
 * and numbers them by position, so a line put in between renumbers those after it. A section's
 * text has to stay on one line and may not contain " | " itself, since just the first two parts
 * are used. Texts enter the HTML unescaped. The two typed objects are turned into JSON because the
 * record holds nothing but strings.
 */
import type { createFeedback, CustomerServiceInfo, HelpPageContent } from '../../src/service/api/pages.ts'

/** Wraps sections, each a line "title | text", into a page that reads well by itself on a phone. */
const write = (title: string, introduction: string, sections: string) => `
<meta name="viewport" content="width=device-width, initial-scale=1">
<div style="max-width: 44em; margin: 0 auto; padding: 8px 16px 48px; color: #242a31; font: 16px/1.9 sans-serif">
<h1 style="font-size: 22px">${title}</h1>
<p>${introduction}</p>
${sections
  .trim()
  .split('\n')
  .map((line, index) => {
    const [name, text] = line.split(' | ')
    return `<h2 style="margin-top: 28px; font-size: 18px">${index + 1}. ${name}</h2><p>${text}</p>`
  })
  .join('\n')}
</div>`

/**
 * Served as JSON under 'mobile-help'. `doc` is a single group whose entries point at articles by
 * `bookId` and `articleId`, while `video` is an array of groups whose entries carry a `url`.
 */
const help: HelpPageContent = {
  doc: {
    name: '使用手册',
    list: [
      { name: '怎样阅读和做笔记', bookId: 15, articleId: 1591 },
      { name: '怎样完成任务', bookId: 15, articleId: 1592 },
      { name: '教师怎样备课', bookId: 15, articleId: 1593, teacherVerification: true },
    ],
  },
  video: [{ name: '视频教程', list: [{ name: '三分钟看懂栈', url: '/files/video/stack.mp4' }] }],
}
/**
 * `JSON.stringify` keeps the keys as spelled, so the capitals of `Tip` and `Qrcode` reach whoever
 * parses 'customer-service'.
 */
const customerService: CustomerServiceInfo = {
  Tip: '扫码添加客服，工作日30分钟内回复',
  Qrcode: '/api-v2/qrcode?text=customer-service',
  phone: '400-860-5601',
  qq: '2860015601',
  email: 'help@example.com',
  time: '周一至周五 8:30-18:00',
}

/** The pages that the platform's operators write, by name. Some hold JSON instead of HTML. */
export const seedPages = () => ({
  feedbacks: [] as (Parameters<typeof createFeedback>[0] & { userId: number })[],
  pages: {
    'protocol-agreement': write(
      '用户服务协议',
      '欢迎使用Zentova云教材。注册或登录即表示您已阅读并同意本协议。',
      `
账户 | 您可以使用手机号、账号密码或微信登录。请妥善保管密码和验证码，不要把账户借给他人使用。身份（教师或学生）在注册时确定，之后不能更改。
教材内容 | 教材、视频、习题等内容受著作权保护，仅供您个人学习和课堂教学使用。未经许可，请不要复制、传播或用于商业目的。
您发布的内容 | 笔记、讨论和作业由您负责。公开的笔记和讨论对班级成员可见，请友善交流，不发布违法、侵权或与学习无关的内容。
班级与教学 | 加入班级后，授课教师和助教可以看到您的学习进度、作业和成绩，用于教学和评价。
服务变更 | 我们会持续改进服务。影响您使用的重要变更，会提前在平台内通知。
终止使用 | 您可以随时在“账户设置”中注销账户。违反本协议的账户，我们可能限制其部分功能。
联系我们 | 对本协议有疑问时，请在“帮助中心”联系客服。`,
    ),
    'protocol-privacy': write(
      '隐私政策',
      '我们只收集提供学习服务所需要的信息。本政策说明收集什么、用来做什么，以及您可以如何管理。',
      `
我们收集的信息 | 注册时的手机号和身份；您填写的昵称、学校和头像；学习中产生的阅读进度、笔记、讨论、作业与成绩；设备型号、系统版本等用于保障服务稳定的信息。
信息的用途 | 用于登录验证、同步学习记录、开展班级教学、生成学习报告和排查故障。我们不会用它们向您推送广告。
信息的共享 | 您所在班级的教师和助教可以看到您的学习记录。除法律要求外，我们不会向其他人提供您的个人信息。
设备权限 | 扫码签到时使用相机，上传图片时访问相册。您可以拒绝，其他功能不受影响。
保存与安全 | 信息保存在境内的服务器上，传输时加密，密码不以明文保存。注销账户后，我们会删除或匿名化您的个人信息。
您的权利 | 您可以在个人中心查看和修改资料、解绑微信、更换手机号或注销账户。
未成年人 | 不满十四周岁的用户，请在监护人同意后使用本服务。`,
    ),
    'protocol-certification': write(
      '教师认证协议',
      '认证通过后，您可以申请教师用书、创建班级并使用教学工具。',
      `
真实资料 | 请提交本人真实、有效的任教信息和证明材料。
教师用书 | 教师用书仅供备课和授课使用，请不要转借或公开传播。
学生信息 | 您在教学中看到的学生信息只能用于教学。`,
    ),
    'customer-service-change-phone': '<p>原手机号已停用？请联系客服，核实身份后为您更换。</p>',
    'mobile-help': JSON.stringify(help),
    'customer-service': JSON.stringify(customerService),
    'ai-control': '{"ShowAiExplain":true}',
  } as Record<string, string>,
})
