/** Why a teacher wants a copy of a book. */
export const bookApplyReasons = [
  '本学期使用本数字教材',
  '我想看看本数字教材是否符合我的教学需求',
  '我想体验下教学功能',
  '同事推荐',
]
