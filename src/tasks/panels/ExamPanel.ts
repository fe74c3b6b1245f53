/*
 * Default-exports the panel that makePanel builds for the kind 'exam'.
 */
import { makePanel } from './makePanel'

export default makePanel('exam')
