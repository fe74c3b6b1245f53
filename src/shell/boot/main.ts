/*
 * Starts the application, or leaves for another address. The tenant's address is looked up only if
 * no other entry page is due. `replace` keeps this page out of the history, so the back button
 * doesn't lead here and onward again.
 */
import '@/service/web/oldBrowsers'
import { requireSettings } from '@/service/network/requireSettings'
import '@/ui/look.css'
import './pageLibraries'
import { findOtherEntryPage } from '../head/findOtherEntryPage'
import { findTenantAddress } from '../start/findTenantAddress'
import { agreementBoot } from './agreementBoot'
import { askAhead } from './askAhead'
import { createAppContext } from './createAppContext'
import { refuseStrayFiles } from './refuseStrayFiles'
import { runBootFiles } from './runBootFiles'
import { safeArea } from './safeArea'

requireSettings()
const otherPage = findOtherEntryPage(location) ?? findTenantAddress(location)
if (otherPage) location.replace(otherPage)
else void runBootFiles(createAppContext(), [askAhead, safeArea, refuseStrayFiles, agreementBoot])
