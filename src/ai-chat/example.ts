/*
 * Script of a demo page: it prefills the base address, opens the assistant in a new tab on a
 * click, and puts ProofreadingService on window for use from the console.
 */
import { ProofreadingService } from './ProofreadingService'

const field = document.querySelector<HTMLInputElement>('#base')!
field.value = ProofreadingService.defaultBaseUrl

/** The simplest way: the address in a new tab. */
function example1() {
  // An emptied field falls back to the default address.
  const address = `${field.value || ProofreadingService.defaultBaseUrl}/#/lumex/ai-chat?id=test123`
  console.log('打开智能审校:', address)
  window.open(address, '_blank')
}
document.querySelector<HTMLButtonElement>('#open')!.onclick = example1

console.log('%cAI智能审校', 'color: #0048bc; font-size: 16px; font-weight: 600')
console.log("ProofreadingService.open('test123') 打开智能审校")
Object.assign(window, { ProofreadingService })
