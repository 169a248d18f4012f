import { readAsDataUrl } from '@core/data-url';

/** Whether the browser can draw an image. A MIME type proves nothing: it comes from the name of the file. */
export function isDrawable(address: string): Promise<boolean> {
  const image = new Image();
  return new Promise((resolve) => {
    image.onload = () => resolve(true);
    image.onerror = () => resolve(false);
    image.src = address;
  });
}

/** Older iPhones leave a canvas of more pixels empty. */
const largestCanvas = 4096 * 4096;

/** Returns a picture that every browser can crop. A larger one is scaled down; what is no picture stays as it is. */
export async function croppable(file: File): Promise<File> {
  const address = URL.createObjectURL(file);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    const { naturalWidth: width, naturalHeight: height } = image;
    const scale = Math.sqrt(largestCanvas / (width * height));
    if (scale >= 1) return file;
    const size = { width: Math.floor(width * scale), height: Math.floor(height * scale) };
    const canvas = Object.assign(document.createElement('canvas'), size);
    canvas.getContext('2d')?.drawImage(image, 0, 0, size.width, size.height);
    const type = file.type === 'image/jpeg' ? file.type : 'image/png';
    const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type));
    return smaller ? new File([smaller], file.name, { type }) : file;
  } catch {
    return file;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** Thrown for a file that is no image, whatever its name says. */
export class NoPictureError extends Error {
  readonly key = 'global.validator.image';
}

/** Reads an image file as a data URL. */
export async function readPicture(file: File): Promise<string> {
  const address = await readAsDataUrl(file);
  if (!(await isDrawable(address))) throw new NoPictureError(file.name);
  return address;
}
