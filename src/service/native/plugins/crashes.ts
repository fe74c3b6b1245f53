import { registerPlugin } from '@capacitor/core'

/** The app's own crash reporter, which also ends the app. */
export const bugly = registerPlugin<{ initBugly(): Promise<void>; exitApp(): Promise<void> }>('MyBugly')
