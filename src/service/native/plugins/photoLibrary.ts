import { registerPlugin } from '@capacitor/core'

interface Album {
  identifier: string
  name: string
}

/** The phone's albums. iOS finds the place for a picture by itself. */
export const photoLibrary = registerPlugin<{
  getAlbums(): Promise<{ albums: Album[] }>
  /** Where the phone keeps the albums that apps may write to. */
  getAlbumsPath(): Promise<{ path: string }>
  createAlbum(album: { name: string }): Promise<void>
  savePhoto(photo: { path: string; albumIdentifier?: string; fileName?: string }): Promise<unknown>
}>('Media')
