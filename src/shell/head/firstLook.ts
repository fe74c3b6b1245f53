import '@/service/network/watchStart'
import { isPhoneApp } from './isPhoneApp'
import { isStoreHome } from './isStoreHome'

// What the page shows until the application draws (firstLook.css). The phone app stays empty before its terms are agreed to.
if (!isPhoneApp()) document.documentElement.classList.add(isStoreHome() ? 'opens-store' : 'opens-page')
