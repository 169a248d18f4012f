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
