/** What the link to the messages is called: its number alone says little to who doesn't see the bell. */
export const describeBell = (unread?: number | string | null) =>
  Number.parseInt(String(unread)) > 0 ? `我的消息，${unread}条未读` : '我的消息'
