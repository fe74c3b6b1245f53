/*
 * Default-exports the panel that makePanel builds for the kind 'work'.
 */
import { makePanel } from './makePanel'

export default makePanel('work')
