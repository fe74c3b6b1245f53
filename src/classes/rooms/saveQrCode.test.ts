/*
 * Checks where the picture of a class's code is saved, under which file name, and what message
 * comes back, with the native photo library replaced by mocks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { saveQrCode } from './saveQrCode'

/**
 * A copy, since the tests change the shared object; the function that beforeEach returns puts the
 * values back after each test.
 */
const flags = { ...platformFlags }
const savePhoto = vi.fn(async () => ({}))
const getAlbums = vi.fn()
beforeEach(() => {
  Object.assign(platformFlags, { isNativeMobile: true, isAndroid: true })
  const library = {
    getAlbums,
    savePhoto,
    getAlbumsPath: async () => ({ path: '/media' }),
    createAlbum: async () => {},
  }
  Object.assign(native, { photoLibrary: library })
  vi.clearAllMocks()
  return () => Object.assign(platformFlags, flags)
})

test('on Android the picture goes into an album that apps may write to, which is made if there is none', async () => {
  const album = (identifier: string, name = '') => ({ identifier, name })
  // Only the second album lies under "/media", the path that getAlbumsPath gives. In the file name
  // the slash and the space become underscores.
  getAlbums.mockResolvedValueOnce({ albums: [album('/dcim/a'), album('/media/b')] })
  expect((await saveQrCode('data:x', '82/04 班')).message).toBe('已保存到相册')
  expect(savePhoto).toHaveBeenLastCalledWith({
    path: 'data:x',
    albumIdentifier: '/media/b',
    fileName: '班级码_82_04_班',
  })
  // The first look finds no album, the second, after one has been made, finds it.
  getAlbums.mockResolvedValueOnce({ albums: [] }).mockResolvedValueOnce({
    albums: [album('/media/c', 'Zentova云教材')],
  })
  await saveQrCode('data:x', '1')
  expect(savePhoto).toHaveBeenLastCalledWith(expect.objectContaining({ albumIdentifier: '/media/c' }))
})

test('a picture that can’t be kept says why', async () => {
  // Stays empty at every look, so even making an album doesn't help.
  getAlbums.mockResolvedValue({ albums: [] })
  expect((await saveQrCode('data:x', '1')).message).toMatch(/^无法获取相册目录/)
  // Off Android the missing album doesn't matter; the saving itself is reached, and refused.
  platformFlags.isAndroid = false
  savePhoto.mockRejectedValueOnce(new Error('denied'))
  expect((await saveQrCode('data:x', '1')).message).toMatch(/^保存失败/)
})
