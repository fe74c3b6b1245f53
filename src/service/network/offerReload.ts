import { Notify } from 'quasar'

/** For what only a new page can mend, where the user may have something to save or to copy first. */
export const offerReload = (message: string, reload = () => location.reload()) =>
  Notify.create({
    type: 'warning',
    message,
    group: message, // it stands there once
    timeout: 0,
    actions: [{ label: '重新加载', color: 'white', handler: reload }],
  })
