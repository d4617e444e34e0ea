import { isNative } from './device'
import { nativeUri, readFile } from './files'
import { noteHandedOut } from './handedOut'
import { askPermission } from './permission'
import { showActionSheet, showToast } from './screen'

export type ImageSource = 'camera' | 'album'

/** Large enough to read a page of handwriting, small enough to send on the way home. */
const COMPRESSED = { quality: 80, width: 1920, height: 1920 }

/** Saves a picture to the album; rejects when the user does not allow it or the phone refuses. */
export async function saveImageToAlbum(filePath: string): Promise<void> {
  if (!(await askPermission('writePhotosAlbum'))) throw new Error('The album is closed to the app.')
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.saveToAlbum({ uri: await nativeUri(filePath, 'picture.jpg') })
  }
  void noteHandedOut({ scene: 'album', picture: filePath })
  const picture = await readFile(filePath)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(picture)
  const [, type = 'jpeg'] = /^image\/(\w+)/.exec(picture.type) ?? []
  link.download = `${Date.now()}.${type}`
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** A browser hands over what the camera made, which takes minutes to send on a bad line. */
async function smaller(file: File): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const part = COMPRESSED.width / Math.max(picture.width, picture.height)
  if (part >= 1) return file
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * part)
  canvas.height = Math.round(picture.height * part)
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve) =>
    canvas.toBlob((blob) => resolve(blob ?? file), 'image/jpeg', COMPRESSED.quality / 100),
  )
}

async function asPaths(files: File[]): Promise<string[]> {
  const pictures = await Promise.all(files.map((file) => smaller(file).catch(() => file)))
  return pictures.map((picture) => URL.createObjectURL(picture))
}

function pickInBrowser(count: number, source: ImageSource): Promise<string[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/*'
    input.multiple = count > 1 && source === 'album'
    input.hidden = true
    if (source === 'camera') input.capture = 'environment'
    const answer = () => {
      input.remove()
      resolve(asPaths([...(input.files ?? [])].slice(0, count)))
    }
    input.addEventListener('change', answer)
    input.addEventListener('cancel', answer)
    // Outside the document a browser may forget the field, and with it the answer.
    document.body.append(input)
    input.click()
  })
}

/** The plugin has no codes for what went wrong, only words. Without one of ours the tap would seem to do nothing. */
function tellWhyNone(reason: string, source: ImageSource): void {
  if (/cancel/i.test(reason)) return
  console.warn('no picture', reason)
  const place = source === 'album' ? '相册' : '相机'
  // Once refused, the phone asks its user no more.
  const isRefused = /denied/i.test(reason)
  showToast({ title: isRefused ? `无法使用${place}，请在系统设置中允许本应用使用` : '没有取得图片，请重试' })
}

async function pickOnPhone(count: number, source: ImageSource): Promise<string[]> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  try {
    if (source === 'album') {
      const { photos } = await Camera.pickImages({ ...COMPRESSED, limit: count })
      return photos.slice(0, count).map(({ webPath }) => webPath)
    }
    const photo = await Camera.getPhoto({
      ...COMPRESSED,
      source: CameraSource.Camera,
      resultType: CameraResultType.Uri,
    })
    return photo.webPath ? [photo.webPath] : []
  } catch (error) {
    tellWhyNone(String(error), source)
    return []
  }
}

/** Lets the user take or pick pictures; their temporary paths, none when the user changed their mind or was told why. */
export async function chooseImage({
  count = 1,
  sources = ['album', 'camera'],
}: { count?: number; sources?: ImageSource[] } = {}): Promise<string[]> {
  const names: Record<ImageSource, string> = { album: '从相册选择', camera: '拍照' }
  const chosen = sources.length > 1 ? await showActionSheet({ itemList: sources.map((s) => names[s]) }) : 0
  const source = sources[chosen]
  if (!source) return []
  return isNative() ? pickOnPhone(count, source) : pickInBrowser(count, source)
}
