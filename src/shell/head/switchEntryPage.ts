import { findOtherEntryPage } from './findOtherEntryPage'

// Here in the head, a browser on the wrong page hasn't loaded anything else yet.
const otherPage = findOtherEntryPage(location)
if (otherPage) location.replace(otherPage)
