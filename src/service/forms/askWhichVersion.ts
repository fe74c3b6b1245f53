import { Dialog } from 'quasar'

/** Which one stays when both have changed. Undefined: neither was chosen, and both are still there. */
export const askWhichVersion = (thing: string) =>
  new Promise<'own' | 'stored' | undefined>(resolve => {
    Dialog.create({
      title: `保留哪一份${thing}？`,
      message: '它在别的页面或设备上也修改过。没有选的那一份会被替换。',
      position: 'bottom',
      persistent: true,
      options: {
        type: 'radio',
        model: 'own',
        items: [
          { label: '这里的修改', value: 'own' },
          { label: '别处保存的那一份', value: 'stored' },
        ],
      },
      ok: { label: '确认', flat: true },
      cancel: { label: '以后再选', flat: true, class: 'closing-answer' },
    })
      .onOk(resolve)
      .onCancel(() => resolve(undefined))
  })
