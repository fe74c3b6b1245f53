/*
 * Runs the precaching against a faked manifest and compares the full list of requested addresses,
 * in their order.
 */
import { expect, test, vi } from 'vitest'
import { precacheAiChat } from './precacheAiChat'

test('every file of the assistant is fetched once', async () => {
  const manifest = {
    'index.html': { file: 'assets/index.js', css: ['assets/index.css'], imports: ['_shared.js'] },
    '_shared.js': { file: 'assets/shared.js', css: ['assets/index.css'] },
  }
  const fetched = vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json(manifest))
  precacheAiChat(0)
  const files = ['manifest.json', 'index.html', 'assets/index.js', 'assets/index.css', 'assets/shared.js']
  // Even a delay of 0 goes through a timer, hence the wait. `assets/index.css` stands in both
  // entries and may come once.
  await vi.waitFor(() =>
    expect(fetched.mock.calls.map(([address]) => address)).toEqual(files.map(file => `/ai-chat/${file}`)),
  )
})
